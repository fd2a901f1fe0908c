interface GateState {
  /** Whether the service has once said who is signed in. Later failures keep the current view. */
  isSettled: boolean
  /** Whether it could not be asked so far. */
  isAway: boolean
  /** Empty without a session. */
  userId: string
  /** The user whose data is loaded. It must not be shown to another user. */
  readyUserId: string
  path: string
}

export const isCompanionPath = (path: string) => path === '/desktop-companion'

/** Decides what the window shows: the application, the sign-in screen in one of its modes, or neither yet. */
export function gateView({ isSettled, isAway, userId, readyUserId, path }: GateState) {
  if (userId) return userId === readyUserId ? 'application' : 'nothing'
  // The main window shows all else.
  if (isCompanionPath(path)) return 'nothing'
  if (!isSettled) return isAway ? 'away' : 'nothing'
  return path === '/signup' ? 'signup' : 'signin'
}
