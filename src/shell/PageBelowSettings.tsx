import { type ReactNode, useState } from 'react'
import {
  createPath,
  type Location,
  UNSAFE_LocationContext as LocationContext,
  parsePath,
  useLocation,
  useNavigationType,
} from 'react-router'
import { isSettingsPath, settingsEntry } from '../ui/controls/back/settingsEntry.ts'

/**
 * While the settings are open, the children get the location of the page below. Not `<Routes location>`, which reports
 * every navigation as POP, so that lists would restore their old scroll position.
 */
export function PageBelowSettings({ children }: { children: ReactNode }) {
  const current = useLocation()
  const navigationType = useNavigationType()
  const [page, setPage] = useState({ location: locationBelow(current), navigationType })
  const location = locationBelow(current, page.location)
  if (location !== page.location) setPage({ location, navigationType })
  return <LocationContext value={page}>{children}</LocationContext>
}

/** Returns the same object if possible: another one would re-render the page. */
function locationBelow(current: Location, last?: Location): Location {
  if (!isSettingsPath(current.pathname)) return current
  const { settingsFrom } = settingsEntry(current.state)
  if (last && createPath({ ...last, hash: '' }) === settingsFrom) return last
  return {
    pathname: '/',
    search: '',
    hash: '',
    state: null,
    key: 'below-settings',
    ...parsePath(settingsFrom),
  }
}
