import { type ReactNode, useEffect, useState } from 'react'
import { Navigate, Route, Routes, useLocation } from 'react-router'
import { desktopShell } from '../platform/desktopShell.ts'
import { useMediaQuery, wideScreen } from '../platform/useMediaQuery.ts'
import { pageAt, pages, withScreen } from '../screens/pages.tsx'
import { BaseStore } from '../stores/frame/BaseStore.ts'
import type { RouterItem } from '../stores/frame/navigationItems.ts'
import { legacyNoteListRedirect } from '../stores/frame/noteListPaths.ts'
import { RootStore } from '../stores/RootStore.ts'
import { registerNavigate } from '../transport/navigate.ts'
import { usePageNavigate } from '../ui/controls/back/usePageNavigate.ts'

export function AppRoutes() {
  useDesktopNavigation()
  return (
    <NavigateBinder>
      <NoteListRoute>
        <HomeRedirect>
          <Routes>
            {pages
              .filter(({ isStandalone }) => !isStandalone)
              .map(({ path, screen: Screen }) => (
                <Route key={path} path={path} element={<Screen isInFrame />} />
              ))}
            <Route path="*" element={<Elsewhere />} />
          </Routes>
        </HomeRedirect>
      </NoteListRoute>
    </NavigateBinder>
  )
}

/** Public pages need a full page load. Unknown paths redirect to the home page. */
function Elsewhere() {
  const { pathname, search } = useLocation()
  const visited = visitorPath(pathname)
  useEffect(() => {
    if (visited) window.location.replace(visited + search)
  }, [visited, search])
  return visited ? null : <Navigate to="/" replace />
}

/** The path of a public page. "/ann" is short for the blog "/@ann". */
export function visitorPath(path: string): string | undefined {
  if (pageAt(path)?.isStandalone) return path
  const [, blog] = /^\/([a-z\d]\w{2,39}(?:\/n\/[\w-]+)?)\/*$/i.exec(path) ?? []
  return blog && `/@${blog}`
}

/** Follows the menus of the desktop shell. */
function useDesktopNavigation() {
  const navigate = usePageNavigate()
  useEffect(() => desktopShell()?.onNavigate?.((path) => void navigate(path)), [navigate])
}

/** Lets code outside of React navigate without a page load. */
export function NavigateBinder({ children }: { children: ReactNode }) {
  const navigate = usePageNavigate()
  useEffect(() => registerNavigate(navigate), [navigate])
  return children
}

/** Redirects the older addresses of note lists, `/?path=trash` for instance. */
export function NoteListRoute({ children }: { children: ReactNode }) {
  const { pathname, search } = useLocation()
  const today = legacyNoteListRedirect(pathname, new URLSearchParams(search))
  return today ? <Navigate to={today} replace /> : children
}

/** The router's key of the history entry that the application was opened at. */
const firstEntry = 'default'

/** Opens the application at the user's first navigation entry. Decided once: later, "/" is the home page. */
export function HomeRedirect({ children }: { children: ReactNode }) {
  const { pathname, search, key } = useLocation()
  const isWide = useMediaQuery(wideScreen)
  const [start] = useState(() => {
    const base = RootStore.Get(BaseStore)
    return startPage(pathname + search, isWide ? base.visibleSidebarItems : base.visibleMobileNavItems)
  })
  return start && key === firstEntry ? <Navigate to={start} replace /> : children
}

/** Where to redirect when the application opens at `address`, if at all. `items` is the user's navigation. */
export function startPage(address: string, items: readonly RouterItem[]): string | undefined {
  const [first] = withScreen(items)
  return address === '/' && first?.href !== '/' ? first?.href : undefined
}
