import { useLocation, useNavigate } from 'react-router'
import { phonePlatform } from '../../../platform/phoneShell.ts'
import { useBackLayer } from './useOverlayBack.tsx'

/** The router's history index. At 0 a back gesture leaves the app. */
const historyIndex = (): number => window.history.state?.idx ?? 0

/** On phones, going back from the first history entry opens the parent page instead of leaving the app. */
export function NativeBackHandler() {
  const { pathname, search } = useLocation()
  const navigate = useNavigate()
  const target = phonePlatform() && historyIndex() === 0 ? nativeBackTarget(pathname, search) : undefined

  // Depth -1: below every overlay, including those opened before this page.
  useBackLayer(
    -1,
    target !== undefined,
    () => target !== undefined && navigate(target, { replace: true }),
    pathname + search,
  )
  return null
}

const firstPages = ['/', '/signin', '/signup']

/** The parent page, or undefined where going back should leave the app. */
export function nativeBackTarget(path: string, query: string): string | undefined {
  if (firstPages.includes(path)) return undefined
  if (path === '/settings' && new URLSearchParams(query).has('tab')) return path
  return path.slice(0, path.lastIndexOf('/')) || '/'
}
