import { type ReactNode, useState } from 'react'
import { Navigate, useLocation } from 'react-router'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { startPage } from './startPage.ts'

/** The router's key of the history entry that the application was opened at. */
const firstEntry = 'default'

/**
 * Opens the application at the user's own first page. It lies around all pages and decides once: later on "/" is the
 * home page, whatever people rearrange meanwhile.
 */
export function HomeRedirect({ children }: { children: ReactNode }) {
  const { pathname, search, key } = useLocation()
  const isWide = useMediaQuery(wideScreen)
  const [start] = useState(() => {
    const base = RootStore.Get(BaseStore)
    return startPage(pathname + search, isWide ? base.visibleSidebarItems : base.visibleMobileNavItems)
  })
  return start && key === firstEntry ? <Navigate to={start} replace /> : children
}
