import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { isSettingsPath } from './settingsEntry.ts'

/**
 * Closes what covers the page when a tag or a link in it opens another one, which would lie unseen below. The settings open
 * above it.
 */
export function useLeaveWithPage(close: () => void) {
  // Differs with each navigation, also to the address that is open below.
  const { key, pathname } = useLocation()
  const [opened] = useState(key)
  useEffect(() => {
    if (key !== opened && !isSettingsPath(pathname)) close()
  }, [key, pathname, opened, close])
}
