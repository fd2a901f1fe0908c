import type { AuthMode, ChangeForm } from './authForm.ts'
import { forgetSignup } from './finishSignIn.ts'

export function switchMode(mode: AuthMode, change: ChangeForm) {
  forgetSignup()
  change({ mode, notice: undefined })
}
