import { translations } from '../../texts/translations.ts'
import { authClient } from '../../transport/session/auth.ts'
import { addressAfterSignIn } from './addressAfterSignIn.ts'
import { leavePage } from './leavePage.ts'
import { clearSignup } from './pendingSignup.ts'
import { showError } from './showToast.ts'

/**
 * Reloads the application, so that everything starts with the new session. If the browser has not kept the session, it
 * says why: the reload would show the empty form again.
 */
export async function finishSignIn(): Promise<void> {
  const answer = await authClient.getSession().catch(() => undefined)
  if (answer?.data === null && !answer.error) {
    await showError(translations.t('cookies-are-blocked'))
    return
  }
  clearSignup()
  await leavePage(() => window.location.assign(addressAfterSignIn(window.location)))
}
