/** Each may be asked for early, to shorten the wait, and again where it is shown: it loads once. */
export const loadAppModule = () => import('../../shell/root/App.tsx')
export const loadAuthGate = () => import('../session/AuthGate.tsx')
export const loadAuthScreen = () => import('../session/AuthScreen.tsx')
