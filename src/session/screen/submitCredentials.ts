import { translations } from '../../texts/translations.ts'
import { authClient, signIn } from '../../transport/session/auth.ts'
import { markSessionBrief } from '../../transport/session/briefSession.ts'
import type { AuthForm, ChangeForm } from './authForm.ts'
import { mailText, refusalText, runAction } from './authForm.ts'
import { finishSignIn } from './finishSignIn.ts'
import { savePendingSignup, setSignupPassword } from './pendingSignup.ts'
import { requestOptions, verificationCallbackUrl } from './requestOptions.ts'
import { showError, showSuccess } from './showToast.ts'
import { validateCredentials } from './validateCredentials.ts'

async function submitSignIn(form: AuthForm, change: ChangeForm) {
  const { identifier, password, staySignedIn } = form
  // User names are shown with an "@" before them.
  const name = identifier.trim().replace(/^@/, '')
  const rest = { password, ...(staySignedIn ? {} : { rememberMe: false }) }
  const { data, error } = name.includes('@')
    ? await signIn.email({ email: name, ...rest }, requestOptions())
    : await signIn.username({ username: name, ...rest }, requestOptions())
  if (error?.message?.toLowerCase().includes('verif')) {
    const notice = mailText(form, 'verify-email-first')
    change({ notice })
    showError(notice)
  } else if (error) {
    showError(refusalText(error, 'user-or-password-error'))
  } else if (data && 'twoFactorRedirect' in data && data.twoFactorRedirect) {
    change({ needsCode: true })
  } else {
    await finishSignIn()
  }
}

async function submitSignUp(form: AuthForm, change: ChangeForm) {
  const { password } = form
  const email = form.email.trim()
  const { data, error } = await authClient.signUp.email(
    {
      name: email.split('@')[0] || translations.t('new-user'),
      email,
      password,
      callbackURL: verificationCallbackUrl(),
    },
    requestOptions(),
  )
  if (error) {
    const isKnown = error.code?.startsWith('USER_ALREADY_EXISTS')
    showError(
      isKnown ? translations.t('email-in-use') : error.message || translations.t('authentication-failed'),
    )
    return
  }
  const signup = { email, requiresVerification: !data.token, createdAt: Date.now() }
  savePendingSignup(signup)
  setSignupPassword(password)
  change({ signup })
  showSuccess(
    signup.requiresVerification
      ? mailText(form, 'check-email-verify', 'registration-success-title')
      : translations.t('registration-success-description'),
  )
}

/** Signs in or signs up, depending on the form's mode. */
export async function submitCredentials(form: AuthForm, change: ChangeForm) {
  const problem = validateCredentials(form)
  change({ notice: undefined, isRefused: problem !== undefined })
  if (problem) {
    showError(translations.t(problem))
    return
  }
  markSessionBrief(form.mode !== 'signup' && !form.staySignedIn)
  await runAction('credentials', change, 'authentication-failed', () =>
    form.mode === 'signup' ? submitSignUp(form, change) : submitSignIn(form, change),
  )
}
