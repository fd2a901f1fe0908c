import { type ReactNode, useEffect, useState } from 'react'
import { Navigate, Route, Routes, useLocation, useNavigate } from 'react-router'
import { desktopShell } from '../../platform/desktopShell.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { HomeFeedPage, NoteDetailPage } from '../../screens/routePreload.ts'
import { BaseStore } from '../../stores/frame/BaseStore.ts'
import { legacyNoteListRedirect, NOTE_LIST_KEYS } from '../../stores/frame/noteListPaths.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { registerNavigate } from '../../transport/navigate.ts'
import { onDemand } from '../../ui/controls/onDemand.tsx'
import { startPage } from './startPage.ts'

const AuthScreen = onDemand(async () => (await import('../../session/AuthScreen.tsx')).AuthScreen)

/** The pages of the application, by their paths. */
export function AppRoutes() {
  useDesktopNavigation()
  return (
    <NavigateBinder>
      <HomeRedirect>
        <Routes>
          {Object.values(NOTE_LIST_KEYS).map((path) => (
            <Route key={path} path={path} element={<NoteListRoute />} />
          ))}
          <Route path="/detail/*" element={<NoteDetailPage />} />
          <Route path="/signin" element={<AuthScreen initialMode="signin" />} />
          <Route path="/signup" element={<AuthScreen initialMode="signup" />} />
          <Route path="*" element={<Navigate to="/" replace />} />
        </Routes>
      </HomeRedirect>
    </NavigateBinder>
  )
}

/** Follows the desktop application's own menus. */
function useDesktopNavigation() {
  const navigate = useNavigate()
  useEffect(() => desktopShell()?.onNavigate?.((path) => void navigate(path)), [navigate])
}

/** Lets code outside the screens lead to a page without loading the application anew. */
export function NavigateBinder({ children }: { children: ReactNode }) {
  const navigate = useNavigate()
  useEffect(() => registerNavigate(navigate), [navigate])
  return children
}

/** A list of notes, also under its older addresses. */
export function NoteListRoute() {
  const { pathname, search } = useLocation()
  const today = legacyNoteListRedirect(pathname, new URLSearchParams(search))
  return today ? <Navigate to={today} replace /> : <HomeFeedPage />
}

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
