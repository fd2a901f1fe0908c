import { translations } from '../../texts/translations.ts'
import { authClient } from '../../transport/auth.ts'
import type { AuthForm, ChangeForm } from './authForm.ts'
import { showError, showSuccess } from './messages.ts'
import { requestOptions, verificationCallbackUrl } from './requestOptions.ts'
import { whileBusy } from './whileBusy.ts'

/** Asks for a mail with a link that sets a new password. */
export async function requestResetLink({ email: typed }: AuthForm, change: ChangeForm) {
  change({ notice: undefined })
  const email = typed.trim()
  if (!email) {
    showError(translations.t('email-required'))
    return
  }
  await whileBusy('forgot', change, 'request-failed', async () => {
    const { error } = await authClient.requestPasswordReset(
      { email, redirectTo: `${window.location.origin}/reset-password` },
      requestOptions(),
    )
    if (error) showError(error.message || translations.t('request-failed'))
    else change({ notice: translations.t('reset-email-sent') })
  })
}

/** Whose address still waits to be verified: the new account's, or the one that was refused at sign-in. */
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
  await whileBusy('resend', change, 'request-failed', async () => {
    const { error } = await authClient.sendVerificationEmail(
      { email, callbackURL: verificationCallbackUrl() },
      requestOptions(),
    )
    if (error) {
      showError(error.message || translations.t('request-failed'))
      return
    }
    const notice = translations.t('verification-resent')
    change({ notice })
    showSuccess(notice)
  })
}
