import { Navigate, Route, Routes } from 'react-router'
import { NoteDetailPage } from '../../screens/routePreload.ts'
import { NOTE_LIST_KEYS } from '../../stores/frame/noteListPaths.ts'
import { onDemand } from '../../ui/controls/onDemand.tsx'
import { HomeRedirect } from './HomeRedirect.tsx'
import { NavigateBinder } from './NavigateBinder.tsx'
import { NoteListRoute } from './NoteListRoute.tsx'
import { useDesktopNavigation } from './useDesktopNavigation.ts'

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
