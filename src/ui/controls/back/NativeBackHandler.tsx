import { useLocation, useNavigate } from 'react-router'
import { phonePlatform } from '../../../platform/phoneShell.ts'
import { nativeBackTarget } from './nativeBackTarget.ts'
import { useBackLayer } from './useOverlayBack.ts'

/** The router's place in the history: 0 is where the phone would leave the app. */
const historyIndex = (): number => window.history.state?.idx ?? 0

/** On phones a back gesture on the first page moves up to the parent page instead of leaving the app. */
export function NativeBackHandler() {
  const { pathname, search } = useLocation()
  const navigate = useNavigate()
  const target = phonePlatform() && historyIndex() === 0 ? nativeBackTarget(pathname, search) : undefined

  // Below every overlay, also those that were open before the page changed.
  useBackLayer(
    -1,
    target !== undefined,
    () => target !== undefined && navigate(target, { replace: true }),
    pathname + search,
  )
  return null
}
