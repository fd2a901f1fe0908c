import { useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useMediaQuery, wideScreen } from '../platform/useMediaQuery.ts'
import { whenOverlaysIdle } from '../ui/controls/back/OverlayBackManager.ts'
import { isSettingsPath, settingsEntry } from '../ui/controls/back/settingsEntry.ts'

/**
 * Navigation within the settings. On phones, the list and the tab have separate history entries; on wide screens, tabs
 * replace each other. Waits for closing overlays, as removing their own history entries would undo the navigation.
 */
export function useSettingsNavigation() {
  const { search, state, key } = useLocation()
  const navigate = useNavigate()
  const isPhone = usePhoneLayout()
  const entry = settingsEntry(state)
  const { fromSettingsList } = entry

  /** `navigate` alone resolves before the browser has gone back, which would then undo the next navigation. */
  async function goBack(steps: number) {
    const hasLeft = new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
    await navigate(-steps)
    await hasLeft
  }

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
    /** Removes all history entries of the settings: otherwise Back would reopen them. */
    async close() {
      await whenOverlaysIdle()
      // People may have gone back meanwhile, during a request for example. As many steps as before would leave the application.
      if (!isSettingsPath(window.location.pathname)) return
      const { settingsFrom, settingsCanGoBack, fromSettingsList } = settingsEntry(window.history.state?.usr)
      if (settingsCanGoBack) await goBack(fromSettingsList ? 2 : 1)
      else await navigate(settingsFrom, { replace: true })
    },
  }
}

/** A phone keeps its layout when it is turned: the other one would rebuild an open form, without what was typed. */
function usePhoneLayout(): boolean {
  const isWide = useMediaQuery(wideScreen)
  const isLow = useMediaQuery('(height < 36rem)')
  const [wasPhone, setPhone] = useState(!isWide)
  const isPhone = !isWide || (wasPhone && isLow)
  if (isPhone !== wasPhone) setPhone(isPhone)
  return isPhone
}
