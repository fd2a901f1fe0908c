interface GateState {
  /** Whether the first session request has been answered. Later ones keep the current view. */
  isSettled: boolean
  /** Empty without a session. */
  userId: string
  /** The user whose data is loaded. It must not be shown to another user. */
  readyUserId: string
  path: string
}

export const isCompanionPath = (path: string) => path === '/desktop-companion'

/** Decides what the window shows: the application, the sign-in screen in one of its modes, or nothing. */
export function gateView({ isSettled, userId, readyUserId, path }: GateState) {
  if (!isSettled) return 'nothing'
  if (userId) return userId === readyUserId ? 'application' : 'nothing'
  // The main window shows the sign-in screen.
  if (isCompanionPath(path)) return 'nothing'
  return path === '/signup' ? 'signup' : 'signin'
}
