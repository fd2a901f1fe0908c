import { Navigate, Route, Routes, useLocation } from 'react-router'
import { DesktopAppWindowPage } from '../apps/windows/DesktopAppWindowPage.tsx'
import { NavigateBinder } from './AppRoutes.tsx'

const path = '/desktop-app-window'

/** The one page of a window that shows an App. */
export function DesktopAppWindow() {
  const { search } = useLocation()
  return (
    <NavigateBinder>
      <Routes>
        <Route path={path} element={<DesktopAppWindowPage />} />
        <Route path="*" element={<Navigate to={path + search} replace />} />
      </Routes>
    </NavigateBinder>
  )
}
