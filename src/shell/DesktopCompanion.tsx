import { Navigate, Route, Routes } from 'react-router'
import { DesktopCompanionPage } from '../companion/desktop/DesktopCompanionPage.tsx'

const path = '/desktop-companion'

/** The one page of the companion's own window. */
export const DesktopCompanion = () => (
  <Routes>
    <Route path={path} element={<DesktopCompanionPage />} />
    <Route path="*" element={<Navigate to={path} replace />} />
  </Routes>
)
