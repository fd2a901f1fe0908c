import { type deviceStorage, safeParse } from '../../../platform/deviceStorage.ts'

/** A sign-in at a provider that has begun: another one replaces it. */
interface ProviderOAuthState {
  provider: 'openrouter'
  verifier: string
  /** Milliseconds since the epoch. */
  createdAt: number
}

const stateKey = 'quenzo:ai-provider-oauth'

/** Milliseconds in which people can sign in at their provider. */
const longestSignIn = 900_000

type StateStorage = Pick<typeof deviceStorage, 'get' | 'set' | 'remove'>

/** Base64 as addresses can hold it. */
export const base64UrlEncode = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replace(/=+$/, '')

/** The secret of a sign-in, and what the provider learns of it beforehand. */
export async function createPkcePair(): Promise<{ verifier: string; challenge: string }> {
  const verifier = base64UrlEncode(crypto.getRandomValues(new Uint8Array(64)))
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier))
  return { verifier, challenge: base64UrlEncode(new Uint8Array(digest)) }
}

/** Returns null where the browser blocks new windows. */
export function openProviderOAuthPopup(opener: Window): Window | null {
  const [width, height] = [560, 720]
  const left = Math.max(0, Math.round(opener.screenX + (opener.outerWidth - width) / 2))
  const top = Math.max(0, Math.round(opener.screenY + (opener.outerHeight - height) / 2))
  const features = `popup=yes,width=${width},height=${height},left=${left},top=${top}`
  return opener.open('', 'quenzo-openrouter-oauth', features)
}

export const providerOAuthCallbackUrl = (origin: string) => `${origin}/ai-provider-callback`

export function writeProviderOAuthState(storage: StateStorage, verifier: string, now = Date.now()) {
  const state: ProviderOAuthState = { provider: 'openrouter', verifier, createdAt: now }
  storage.set(stateKey, JSON.stringify(state))
}

export function clearProviderOAuthState(...storages: StateStorage[]) {
  for (const storage of storages) storage.remove(stateKey)
}

/** What the window of the sign-in tells the one that opened it. */
export const providerOAuthComplete = { type: 'quenzo:openrouter-oauth-complete', status: 'success' }

export const isProviderOAuthComplete = (data: unknown) =>
  typeof data === 'object' &&
  data !== null &&
  'type' in data &&
  data.type === providerOAuthComplete.type &&
  'status' in data &&
  data.status === providerOAuthComplete.status

/** What the service needs to finish a sign-in. Forgets one that can't be finished, and returns undefined. */
export function readProviderOAuthCallback(query: URLSearchParams, storage: StateStorage, now = Date.now()) {
  const code = query.get('code')
  const state: Partial<ProviderOAuthState> | null = safeParse(storage.get(stateKey) ?? 'null')
  const { provider, verifier = '', createdAt = Number.NaN } = state ?? {}
  const age = now - createdAt
  const isValid =
    provider === 'openrouter' && /^[\w-]{43,128}$/.test(verifier) && age >= 0 && age <= longestSignIn
  if (code && isValid) return { provider, code, codeVerifier: verifier }
  clearProviderOAuthState(storage)
  return undefined
}
