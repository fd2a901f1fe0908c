import { type DesktopShell, desktopShell } from '../../platform/desktopShell.ts'
import { later } from '../../platform/later.ts'
import { callPlugin, phonePlatform } from '../../platform/phoneShell.ts'
import { createApiClient } from '../../transport/api.tsx'
import { apiUrl, getApiOrigin } from '../../transport/apiOrigin.ts'
import { authClient, signIn } from '../../transport/auth.ts'
import { settleDueSignOut } from '../../transport/dueSignOut.ts'
import { noteSignIn } from '../../transport/signInMark.ts'
import type { Provider } from './authForm.ts'
import { leavePage } from './leavePage.ts'
import { requestOptions } from './requestOptions.ts'

/** The page may still belong to a former user. These calls are those of the next one. */
const api = createApiClient(async () => {})

const reload = () => leavePage(() => window.location.reload())

async function signInOnDesktop(shell: DesktopShell, provider: Provider): Promise<string> {
  const { ok, error } = await shell.signIn({ provider, apiURL: getApiOrigin() })
  if (ok) return reload()
  return error === 'unavailable' ? 'desktop-auth-unavailable' : 'authentication-failed'
}

/** The phone has put its session into the page's cookies; they may arrive a moment after its answer. */
async function waitForSession() {
  for (const pause of [0, 80, 160, 260]) {
    if (pause) await later(pause)
    const answer = await authClient.getSession().catch(() => undefined)
    if (answer?.data?.user) return
  }
  throw new Error('The phone signed in, but the page has no session')
}

async function signInWithApple(): Promise<never> {
  const apple = await callPlugin<{ token: string; nonce: string; authorizationCode: string }>(
    'QuenzoAppleSignIn',
    'signIn',
  )
  await callPlugin('QuenzoAuth', 'installAppleSession', {
    apiURL: getApiOrigin(),
    token: apple.token,
    nonce: apple.nonce,
  })
  await waitForSession()
  await api.account.captureAppleAuthorization
    .mutate({ authorizationCode: apple.authorizationCode })
    .catch(() => undefined)
  return leavePage(() => window.location.replace('/'))
}

async function googleClientId(): Promise<string> {
  const response = await fetch(apiUrl('/desktop-auth/status'), { signal: AbortSignal.timeout(15_000) })
  const { googleClientId: id }: { googleClientId?: unknown } = await response.json()
  if (!response.ok || typeof id !== 'string') throw new Error('The service offers no sign-in with Google')
  return id
}

/** Ties the identity token to this one attempt. */
function createNonce(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(32))
  return btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '')
}

async function signInWithGoogle(): Promise<never> {
  const clientId = await googleClientId()
  const nonce = createNonce()
  const { token } = await callPlugin<{ token: string }>('QuenzoGoogleSignIn', 'signIn', { clientId, nonce })
  const { error } = await signIn.social({ provider: 'google', idToken: { token, nonce } }, requestOptions())
  if (error) throw new Error(error.message)
  return reload()
}

async function signInInBrowser(provider: Provider): Promise<string> {
  const { error } = await signIn.social({ provider, callbackURL: window.location.origin }, requestOptions())
  // The client has already sent the browser to the provider.
  return error ? 'authentication-failed' : leavePage(() => {})
}

/** Answers the text that tells why the sign-in was refused. A sign-in that succeeds leaves the page. */
export async function signInThroughProvider(provider: Provider): Promise<string> {
  // Sent after the shells' own sign-in, it would end the session that begins here.
  await settleDueSignOut()
  noteSignIn()
  const shell = desktopShell()
  if (shell) return signInOnDesktop(shell, provider)
  const phone = phonePlatform()
  if (!phone) return signInInBrowser(provider)
  if (phone === 'ios' && provider === 'apple') return signInWithApple()
  if (phone === 'android' && provider === 'google') return signInWithGoogle()
  await callPlugin('QuenzoAuth', 'signIn', { provider, apiURL: getApiOrigin() })
  return reload()
}
