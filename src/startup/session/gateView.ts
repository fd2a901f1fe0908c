interface GateState {
  /** The service has said once who is signed in. Later questions never blank the page. */
  isSettled: boolean
  /** Whether somebody is signed in, and the page has been made theirs. */
  user: 'none' | 'awaited' | 'ready'
  path: string
}

export const isCompanionPath = (path: string) => path === '/desktop-companion'

/** What a window shows: the application, the sign-in screen in one of its modes, or nothing. */
export function gateView({ isSettled, user, path }: GateState) {
  if (!isSettled || user === 'awaited') return 'nothing'
  if (user === 'ready') return 'application'
  // The main window has the sign-in screen already.
  if (isCompanionPath(path)) return 'nothing'
  return path === '/signup' ? 'signup' : 'signin'
}
