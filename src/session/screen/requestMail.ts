import { translations } from '../../texts/translations.ts'
import { authClient } from '../../transport/session/auth.ts'
import type { AuthForm, ChangeForm } from './authForm.ts'
import { mailText, runAction } from './authForm.ts'
import { loadSignInScreen } from './loadSignInScreen.ts'
import { requestOptions, verificationCallbackUrl } from './requestOptions.ts'
import { showError, showSuccess } from './showToast.ts'

/** Requests a mail with a link for setting a new password. */
export async function requestResetLink(form: AuthForm, change: ChangeForm) {
  change({ notice: undefined })
  const email = form.email.trim()
  if (!email) {
    showError(translations.t('email-required'))
    return
  }
  await runAction('forgot', change, 'request-failed', async () => {
    const { error } = await authClient.requestPasswordReset(
      { email, redirectTo: `${window.location.origin}/reset-password` },
      requestOptions(),
    )
    if (error) {
      showError(error.message || translations.t('request-failed'))
      return
    }
    // The service may have got a mail server since the page was opened.
    const screen = await loadSignInScreen()
    change({ notice: mailText({ ...form, screen }, 'reset-email-sent', 'ask-for-reset-link') })
  })
}

/** The address to verify: that of the new account, or the one used in the failed sign-in. */
function unverifiedAddress({ signup, identifier, email }: AuthForm) {
  if (signup) return signup.email
  const name = identifier.trim()
  return name.includes('@') ? name : email.trim()
}

export async function resendVerification(form: AuthForm, change: ChangeForm) {
  const email = unverifiedAddress(form)
  if (!email) {
    showError(translations.t('email-required'))
    return
  }
  await runAction('resend', change, 'request-failed', async () => {
    const { error } = await authClient.sendVerificationEmail(
      { email, callbackURL: verificationCallbackUrl() },
      requestOptions(),
    )
    if (error) {
      showError(error.message || translations.t('request-failed'))
      return
    }
    const notice = mailText(form, 'verification-resent')
    change({ notice })
    showSuccess(notice)
  })
}
