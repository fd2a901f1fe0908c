import type { AuthForm } from './authForm.ts'

export const passwordLength = 8

type Credentials = Pick<AuthForm, 'mode' | 'identifier' | 'email' | 'password' | 'confirmation'>

/** The text that tells what must change before anything is sent; nothing when all is well. */
export function credentialsProblem({ mode, identifier, email, password, confirmation }: Credentials) {
  if (mode === 'signin' && !identifier.trim()) return 'username-or-email-required'
  if (password.length < passwordLength) return 'password-minimum-length'
  if (mode === 'signup' && confirmation !== password) return 'passwords-do-not-match'
  if (mode === 'signup' && !email.trim()) return 'email-required'
  return undefined
}
