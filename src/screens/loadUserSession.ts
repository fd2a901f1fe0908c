/** What starts a user's session, for pages that open without one. */
export const loadUserSession = () => import('../session/userSession.ts')
