import { type deviceStorage, safeParse } from '../../../platform/deviceStorage.ts'
import { pageUser } from '../../../transport/session/deviceOwner.ts'

/** A pending sign-in at a provider. A new one replaces it. */
interface ProviderOAuthState {
  provider: 'openrouter'
  verifier: string
  /** Whoever signs in on this device meanwhile would get the other one's access to the provider. */
  userId: string
  /** Milliseconds since the epoch. */
  createdAt: number
}

const stateKey = 'quenzo:ai-provider-oauth'

/** The time limit for a sign-in at a provider, in milliseconds. */
const longestSignIn = 900_000

type StateStorage = Pick<typeof deviceStorage, 'get' | 'set' | 'remove'>

/** URL-safe Base64. */
export const base64UrlEncode = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replace(/=+$/, '')

/** Creates the secret verifier of a sign-in and the challenge that is sent first. */
export async function createPkcePair(): Promise<{ verifier: string; challenge: string }> {
  const verifier = base64UrlEncode(crypto.getRandomValues(new Uint8Array(64)))
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier))
  return { verifier, challenge: base64UrlEncode(new Uint8Array(digest)) }
}

/** Returns null if the browser blocks popups. */
export function openProviderOAuthPopup(opener: Window): Window | null {
  const [width, height] = [560, 720]
  const left = Math.max(0, Math.round(opener.screenX + (opener.outerWidth - width) / 2))
  const top = Math.max(0, Math.round(opener.screenY + (opener.outerHeight - height) / 2))
  const features = `popup=yes,width=${width},height=${height},left=${left},top=${top}`
  return opener.open('', 'quenzo-openrouter-oauth', features)
}

export const providerOAuthCallbackUrl = (origin: string) => `${origin}/ai-provider-callback`

export function writeProviderOAuthState(storage: StateStorage, verifier: string, now = Date.now()) {
  const state: ProviderOAuthState = {
    provider: 'openrouter',
    verifier,
    userId: pageUser.get(),
    createdAt: now,
  }
  storage.set(stateKey, JSON.stringify(state))
}

export function clearProviderOAuthState(...storages: StateStorage[]) {
  for (const storage of storages) storage.remove(stateKey)
}

/** The message that the popup sends to its opener after a successful sign-in. */
export const providerOAuthComplete = { type: 'quenzo:openrouter-oauth-complete', status: 'success' }

export const isProviderOAuthComplete = (data: unknown) =>
  typeof data === 'object' &&
  data !== null &&
  'type' in data &&
  data.type === providerOAuthComplete.type &&
  'status' in data &&
  data.status === providerOAuthComplete.status

/** Returns the data that completes a sign-in. If it is invalid or expired, deletes its state and returns undefined. */
export function readProviderOAuthCallback(query: URLSearchParams, storage: StateStorage, now = Date.now()) {
  const code = query.get('code')
  const state: Partial<ProviderOAuthState> | null = safeParse(storage.get(stateKey) ?? 'null')
  const { provider, verifier = '', userId, createdAt = Number.NaN } = state ?? {}
  const age = now - createdAt
  const isValid =
    provider === 'openrouter' &&
    userId === pageUser.get() &&
    /^[\w-]{43,128}$/.test(verifier) &&
    age >= 0 &&
    age <= longestSignIn
  if (code && isValid) return { provider, code, codeVerifier: verifier }
  clearProviderOAuthState(storage)
  return undefined
}
