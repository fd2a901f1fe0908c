import { useLocation, useNavigate } from 'react-router'
import { useMediaQuery, wideScreen } from '../platform/useMediaQuery.ts'
import { whenOverlaysIdle } from '../ui/controls/back/OverlayBackManager.ts'
import { settingsEntry } from '../ui/controls/back/settingsEntry.ts'

/**
 * Where in the settings the user is. On phones the list and each tab have an entry in the history; on wide screens a
 * tab replaces the one before. All wait for closing pickers, whose own entries would undo the navigation.
 */
export function useSettingsNavigation() {
  const { search, state, key } = useLocation()
  const navigate = useNavigate()
  const isPhone = !useMediaQuery(wideScreen)
  const entry = settingsEntry(state)
  const { settingsFrom, settingsCanGoBack, fromSettingsList } = entry

  return {
    tab: new URLSearchParams(search).get('tab'),
    /** Changes with every navigation. */
    visit: key,
    isPhone,

    async select(tab: string) {
      await whenOverlaysIdle()
      const next = { ...entry, fromSettingsList: fromSettingsList || isPhone }
      await navigate(`/settings?tab=${tab}`, { replace: !isPhone, state: next })
    },
    async showList() {
      await whenOverlaysIdle()
      if (fromSettingsList) await navigate(-1)
      else await navigate('/settings', { replace: true, state: entry })
    },
    /** Leaves no entry of the settings behind: Back on the page below would open them again. */
    async close() {
      await whenOverlaysIdle()
      if (settingsCanGoBack) await navigate(fromSettingsList ? -2 : -1)
      else await navigate(settingsFrom, { replace: true })
    },
  }
}
