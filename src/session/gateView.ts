interface GateState {
  /** The service has said once who is signed in. Later questions never blank the page. */
  isSettled: boolean
  /** Empty while nobody is signed in. */
  userId: string
  /** The user to whom the page belongs: nobody else may see it. */
  readyUserId: string
  path: string
}

export const isCompanionPath = (path: string) => path === '/desktop-companion'

/** What a window shows: the application, the sign-in screen in one of its modes, or nothing. */
export function gateView({ isSettled, userId, readyUserId, path }: GateState) {
  if (!isSettled) return 'nothing'
  if (userId) return userId === readyUserId ? 'application' : 'nothing'
  // The main window has the sign-in screen already.
  if (isCompanionPath(path)) return 'nothing'
  return path === '/signup' ? 'signup' : 'signin'
}
