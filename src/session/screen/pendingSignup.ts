import { tabStorage } from '../../platform/deviceStorage.ts'

const storageKey = 'quenzoSignupResult'
const lifetime = 1_800_000

/** The sign-up whose dialog is open, stored so that it survives a reload of the tab. */
export interface SignupResult {
  email: string
  requiresVerification: boolean
  createdAt: number
}

const isSignupResult = (value: unknown): value is SignupResult =>
  typeof value === 'object' &&
  value !== null &&
  'email' in value &&
  typeof value.email === 'string' &&
  'requiresVerification' in value &&
  typeof value.requiresVerification === 'boolean' &&
  'createdAt' in value &&
  Number.isFinite(value.createdAt)

export function readPendingSignup(now = Date.now()): SignupResult | undefined {
  const text = tabStorage.get(storageKey)
  if (text === null) return undefined
  try {
    const value: unknown = JSON.parse(text)
    if (isSignupResult(value) && now - value.createdAt <= lifetime) return value
    clearPendingSignup()
  } catch {
    // Invalid JSON, so not ours.
  }
  return undefined
}

export const savePendingSignup = (result: SignupResult) => tabStorage.set(storageKey, JSON.stringify(result))

export const clearPendingSignup = () => tabStorage.remove(storageKey)

/** For signing in once the address is verified. In memory only, but outside the component, which may remount. */
let password = ''

export const setSignupPassword = (typed: string) => {
  password = typed
}
export const getSignupPassword = () => password

export function clearSignup() {
  clearPendingSignup()
  setSignupPassword('')
}
