import { useEffect } from 'react'
import { isSignInPath } from '../platform/bootPath.ts'
import { firstScreenShown } from '../platform/firstScreen.ts'
import { idleTime } from '../platform/idleTime.ts'
import { onDemand } from '../ui/controls/onDemand.tsx'
import { ThemeProvider } from '../ui/controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../ui/controls/UiKitProvider.tsx'

const loadAuthScreen = async () => (await import('./AuthScreen.tsx')).AuthScreen
const loadToastHost = async () => (await import('./ToastHost.tsx')).ToastHost

/** Someone may sign out without connection, and must still find the sign-in screen. */
export const preloadSignedOut = () => Promise.all([loadAuthScreen(), loadToastHost()])

/** For code that must not delay the first key. */
export async function signInScreenShown() {
  await loadAuthScreen()
  await idleTime()
}

const AuthScreen = onDemand(loadAuthScreen)

const NoMessages = () => null

const ToastHost = onDemand(async () => {
  await signInScreenShown()
  // A failure that counted as one of the screen would reload the page under a half-typed password.
  return loadToastHost().catch(() => NoMessages)
})

/** The application that takes its place, once its user has signed in from another tab, begins at the front door. */
function leaveSignInPath() {
  if (isSignInPath(window.location.pathname)) window.history.replaceState(null, '', '/')
}

export function SignedOut({ initialMode }: { initialMode: 'signin' | 'signup' }) {
  useEffect(() => {
    // No notes will come. What waits for them holds the messages of this screen.
    firstScreenShown()
    return leaveSignInPath
  }, [])
  return (
    <UiKitProvider>
      <ThemeProvider forcedTheme="light">
        <ToastHost />
        <AuthScreen initialMode={initialMode} />
      </ThemeProvider>
    </UiKitProvider>
  )
}
