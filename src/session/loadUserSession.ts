/** All stores that belong to a user come with it: the sign-in screen does without. */
export const loadUserSession = () => import('./userSession.ts')
