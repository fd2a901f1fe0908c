import { isSignInPath } from '../../platform/bootPath.ts'
import { addressAfterSignIn } from './addressAfterSignIn.ts'

/** After a sign-in from another tab, the application starts where a sign-in here would end. */
export function leaveSignInPath() {
  const { location, history } = window
  if (isSignInPath(location.pathname)) history.replaceState(null, '', addressAfterSignIn(location))
}
