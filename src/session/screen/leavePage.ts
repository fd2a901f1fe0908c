import { addressAfterSignIn } from './addressAfterSignIn.ts'
import { clearSignup } from './pendingSignup.ts'

/** Never resolves: an action that awaits it stays busy, and cannot be repeated until the new page has loaded. */
export function leavePage(leave: () => void): Promise<never> {
  leave()
  return new Promise(() => {})
}

/** Reloads the application, so that everything starts with the new session. */
export function finishSignIn(): Promise<never> {
  clearSignup()
  return leavePage(() => window.location.assign(addressAfterSignIn(window.location)))
}
