import type { AuthForm } from './authForm.ts'

export const minPasswordLength = 8

type Credentials = Pick<AuthForm, 'mode' | 'identifier' | 'email' | 'password' | 'confirmation'>

/** Returns the translation key of the first error, or undefined. */
export function validateCredentials({ mode, identifier, email, password, confirmation }: Credentials) {
  if (mode === 'signin' && !identifier.trim()) return 'username-or-email-required'
  if (password.length < minPasswordLength) return 'password-minimum-length'
  if (mode === 'signup' && confirmation !== password) return 'passwords-do-not-match'
  if (mode === 'signup' && !email.trim()) return 'email-required'
  return undefined
}
