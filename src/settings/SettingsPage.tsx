import './settings.css'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { isDesktopApp } from '../platform/desktopShell.ts'
import { ImportAiConfigDialog } from '../screens/settingsPanels.ts'
import { RootStore } from '../stores/RootStore.ts'
import { UserStore } from '../stores/user/UserStore.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { SettingsDialog } from './SettingsDialog.tsx'
import { SettingsSheet } from './SettingsSheet.tsx'
import { settingsTabMatches } from './settingsTabMatches.ts'
import { type SettingsTab, settingsGroups, settingsTabs } from './settingsTabs.tsx'
import { useSettingsNavigation } from './useSettingsNavigation.ts'

/** Settings overlay above the page from which it was opened. */
export const SettingsPage = observer(function SettingsPage() {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  const navigation = useSettingsNavigation()
  const { isSuperAdmin } = RootStore.Get(UserStore)
  useInertPage()

  const allowed = settingsTabs.filter(
    ({ requireAdmin, isDesktopOnly }) =>
      (!requireAdmin || isSuperAdmin) && (!isDesktopOnly || isDesktopApp()),
  )
  const isListed = ({ isSearchedOnWide }: SettingsTab) =>
    navigation.isPhone || !isSearchedOnWide || query.trim() !== ''
  const found = allowed.filter((tab) => isListed(tab) && settingsTabMatches(tab, query, t))
  const groups = settingsGroups
    .map(({ label, keys }) => ({ label, tabs: found.filter(({ key }) => keys.includes(key)) }))
    .filter(({ tabs }) => tabs.length > 0)
  const [first] = found
  // On wide screens, the first tab is open unless the address names one.
  const selected =
    allowed.find(({ key }) => key === navigation.tab) ?? (navigation.isPhone ? undefined : settingsTabs[0])
  /** A second visit to the open tab would rebuild its form, without what was typed. */
  const select = async (tab: string) => {
    if (tab !== selected?.key) await navigation.select(tab)
  }

  const Frame = navigation.isPhone ? SettingsSheet : SettingsDialog
  return (
    <>
      <Frame
        navigation={{ ...navigation, select }}
        selected={selected}
        groups={groups}
        search={{ query, setQuery, openFirst: () => first && void select(first.key) }}
      />
      <ImportAiConfigDialog onSelectTab={navigation.select} />
    </>
  )
})

/** Keeps the Tab key and screen readers out of the page below. */
function useInertPage() {
  useEffect(() => {
    const page = document.getElementById('outer-container')
    if (!page) return
    const wasInert = page.inert
    page.inert = true
    return () => {
      page.inert = wasInert
    }
  }, [])
}
