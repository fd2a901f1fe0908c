interface GateState {
  /** The service has said once who is signed in. Later questions never blank the page. */
  isSettled: boolean
  isSignedIn: boolean
  path: string
}

/** What a window shows: the application, the sign-in screen in one of its modes, or nothing. */
export function gateView({ isSettled, isSignedIn, path }: GateState) {
  if (!isSettled) return 'nothing'
  if (isSignedIn) return 'application'
  // The companion is a small window beside the main one, which has the sign-in screen already.
  if (path === '/desktop-companion') return 'nothing'
  return path === '/signup' ? 'signup' : 'signin'
}
