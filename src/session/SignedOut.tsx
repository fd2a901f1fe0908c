import { useEffect } from 'react'
import { idleTime, markFirstScreenShown } from '../platform/idleTime.ts'
import { ThemeProvider } from '../ui/controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../ui/controls/UiKitProvider.tsx'
import { onDemand } from '../ui/onDemand.tsx'
import { screenOnDemand } from '../ui/screenOnDemand.tsx'
import { leaveSignInPath } from './screen/leaveSignInPath.ts'

const loadAuthScreen = async () => (await import('./AuthScreen.tsx')).AuthScreen
const loadToasts = async () => (await import('../stores/toasts/StandaloneToasts.tsx')).StandaloneToasts

/** Without this reference, garbage collection would remove the picture from the cache. */
const logo = new Image()

/** Call it while there is a connection: users may sign out offline. */
export const preloadSignedOut = () => {
  logo.src = '/logo-light-title.png'
  return Promise.all([loadAuthScreen(), loadToasts()])
}

/** Resolves when the sign-in screen has loaded and the browser is idle, for code that must not delay typing. */
export async function signInScreenReady() {
  await loadAuthScreen()
  await idleTime()
}

const AuthScreen = screenOnDemand(loadAuthScreen)

const Toasts = onDemand(async () => {
  await signInScreenReady()
  return loadToasts()
})

export function SignedOut({ initialMode }: { initialMode: 'signin' | 'signup' }) {
  useEffect(() => {
    // No feed will load here, and the toasts wait for the first screen.
    markFirstScreenShown()
    return leaveSignInPath
  }, [])
  return (
    <UiKitProvider>
      <ThemeProvider forcedTheme="light">
        <Toasts />
        <AuthScreen initialMode={initialMode} />
      </ThemeProvider>
    </UiKitProvider>
  )
}
