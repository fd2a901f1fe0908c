import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { desktopShell } from '../../platform/desktopShell.ts'

/** Follows the desktop application's own menus. */
export function useDesktopNavigation() {
  const navigate = useNavigate()
  useEffect(() => desktopShell()?.onNavigate?.((path) => void navigate(path)), [navigate])
}
