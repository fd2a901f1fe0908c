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
 * While the settings are open, everything inside still sees the address of the page from which they were opened. The
 * router's own `Routes` can do the same, but calls every visit a return, so lists would open where they were last left.
 */
export function PageBelowSettings({ children }: { children: ReactNode }) {
  const current = useLocation()
  const navigationType = useNavigationType()
  const [page, setPage] = useState({ location: locationBelow(current), navigationType })
  const location = locationBelow(current, page.location)
  if (location !== page.location) setPage({ location, navigationType })
  return <LocationContext value={page}>{children}</LocationContext>
}

/** The same object as before wherever possible, or the page would render again. */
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
