import type { SignupResult } from './pendingSignup.ts'

export type AuthMode = 'signin' | 'signup' | 'forgot'
export type Provider = 'google' | 'apple' | 'github'

/** Everything that the sign-in screen knows. The actions read it and hand back what changes. */
export interface AuthForm {
  mode: AuthMode
  /** User name or e-mail, for signing in. */
  identifier: string
  /** For signing up and for a reset link. */
  email: string
  password: string
  confirmation: string
  staySignedIn: boolean
  /** What runs now. Nothing else can begin meanwhile. */
  busy?: 'credentials' | 'forgot' | 'resend' | Provider
  notice?: string
  /** The password was right, and the account asks for a one-time code too. */
  needsCode: boolean
  /** The sign-up that just succeeded, as long as its dialog is open. */
  signup?: SignupResult
}

export type ChangeForm = (change: Partial<AuthForm>) => void

export interface FormProps {
  form: AuthForm
  change: ChangeForm
}
