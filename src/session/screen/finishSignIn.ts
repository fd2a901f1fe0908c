import { leavePage } from './leavePage.ts'
import { clearPendingSignup } from './pendingSignup.ts'
import { rememberSignupPassword } from './signupPassword.ts'

export function forgetSignup() {
  clearPendingSignup()
  rememberSignupPassword('')
}

/** Ends on a new page, so that everything starts with the new session. */
export function finishSignIn(): Promise<never> {
  forgetSignup()
  return leavePage(() => window.location.assign('/'))
}
