import { Navigate, useLocation } from 'react-router'
import { HomeFeedPage } from '../../screens/routePreload.ts'
import { legacyNoteListRedirect } from '../../stores/frame/noteListPaths.ts'

/** A list of notes, also under its older addresses. */
export function NoteListRoute() {
  const { pathname, search } = useLocation()
  const today = legacyNoteListRedirect(pathname, new URLSearchParams(search))
  return today ? <Navigate to={today} replace /> : <HomeFeedPage />
}
