import type { SignInScreen } from '../../contracts/accounts/signInScreen.ts'
import { translations } from '../../texts/translations.ts'
import { clearSignup, type SignupResult } from './pendingSignup.ts'
import { showError } from './showToast.ts'

export type AuthMode = 'signin' | 'signup' | 'forgot'

/** State of the sign-in screen. Actions receive it together with a function that updates it. */
export interface AuthForm {
  mode: AuthMode
  /** User name or e-mail, for signing in. */
  identifier: string
  /** For signing up and for a reset link. */
  email: string
  password: string
  confirmation: string
  staySignedIn: boolean
  /** The running action. All others are disabled meanwhile. */
  busy?: 'credentials' | 'forgot' | 'resend' | `provider:${string}`
  /** The last attempt did not pass the checks: fields say what is wrong with them. */
  isRefused?: boolean
  notice?: string
  /** Why the last sign-in through a provider failed: a translation key. */
  refusal?: string
  /** What the administrator has set; undefined until the service has answered. */
  screen?: SignInScreen
  /** The password was right, and the account has two-factor authentication. */
  needsCode: boolean
  /** Set while the dialog after a sign-up is open. */
  signup?: SignupResult
}

export type ChangeForm = (change: Partial<AuthForm>) => void

export interface FormProps {
  form: AuthForm
  change: ChangeForm
}

/** A text about a mailed link. `otherwise` says whom to ask for it where the service sends no mails. */
export const mailText = ({ screen }: AuthForm, text: string, otherwise = 'ask-for-verification-link') =>
  translations.t(screen?.sendsMails === false ? otherwise : text)

/** What to say of a refused password or code. `wrong` is for a wrong one: nobody should doubt a right one after a failure. */
export function refusalText({ status = 0, code = '' }: { status?: number; code?: string }, wrong: string) {
  if (code === 'ACCOUNT_TEMPORARILY_LOCKED') return translations.t('too-many-codes')
  if (status === 429) return translations.t('too-many-passwords')
  return translations.t([400, 401, 422].includes(status) ? wrong : 'authentication-failed')
}

export function switchMode(mode: AuthMode, change: ChangeForm) {
  clearSignup()
  change({ mode, isRefused: false, notice: undefined, refusal: undefined })
}

/** Runs an action with the rest of the screen disabled. If it throws, `errorKey` is the text of the toast. */
export async function runAction(
  busy: NonNullable<AuthForm['busy']>,
  change: ChangeForm,
  errorKey: string,
  action: () => Promise<unknown>,
) {
  change({ busy })
  try {
    await action()
  } catch {
    showError(translations.t(errorKey))
  }
  change({ busy: undefined })
}
