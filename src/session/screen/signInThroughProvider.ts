import { type DesktopShell, desktopShell } from '../../platform/desktopShell.ts'
import { callPlugin, phonePlatform } from '../../platform/phoneShell.ts'
import { sleep } from '../../platform/sleep.ts'
import { apiUrl, getApiOrigin } from '../../transport/apiOrigin.ts'
import { serviceFetch } from '../../transport/serviceFetch.ts'
import { authClient, signIn } from '../../transport/session/auth.ts'
import { markSessionBrief } from '../../transport/session/briefSession.ts'
import { flushPendingSignOut } from '../../transport/session/pendingSignOut.ts'
import { markSignIn, unmarkSignIn } from '../../transport/session/signInMark.ts'
import { addressAfterSignIn } from './addressAfterSignIn.ts'
import { leavePage } from './leavePage.ts'
import { requestOptions } from './requestOptions.ts'
import { visitorApi } from './visitorApi.ts'

const reload = () => leavePage(() => window.location.reload())

async function signInOnDesktop(shell: DesktopShell, provider: string): Promise<string> {
  const { ok, error } = await shell.signIn({ provider, apiURL: getApiOrigin() })
  if (ok) return reload()
  return error === 'unavailable' ? 'desktop-auth-unavailable' : 'authentication-failed'
}

/** The phone application sets the session cookie, which may arrive shortly after the plugin's answer. */
async function waitForSession() {
  for (const delay of [0, 80, 160, 260]) {
    if (delay) await sleep(delay)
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
  await visitorApi.account.captureAppleAuthorization
    .mutate({ authorizationCode: apple.authorizationCode })
    .catch(() => undefined)
  return leavePage(() => window.location.replace(addressAfterSignIn(window.location)))
}

async function googleClientId(): Promise<string> {
  const response = await serviceFetch(apiUrl('/desktop-auth/status'), { signal: AbortSignal.timeout(15_000) })
  const { googleClientId: id }: { googleClientId?: unknown } = await response.json()
  if (!response.ok || typeof id !== 'string') throw new Error('The service offers no sign-in with Google')
  return id
}

/** Binds the identity token to this attempt. */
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
  const { data, error } = await signIn.social(
    { provider: 'google', idToken: { token, nonce } },
    requestOptions(),
  )
  if (error) throw new Error(error.message)
  if (data && 'twoFactorRedirect' in data) {
    return leavePage(() => window.location.assign('/oauth-callback?requiresTwoFactor=true'))
  }
  return reload()
}

async function signInInBrowser(provider: string): Promise<string> {
  const callbackURL = new URL(addressAfterSignIn(window.location), window.location.origin).href
  const { error } = await signIn.social({ provider, callbackURL }, requestOptions())
  // On success, the client has already redirected to the provider.
  return error ? 'authentication-failed' : leavePage(() => {})
}

/** Returns the translation key of the error. After a successful sign-in it never resolves, as the page is left. */
export async function signInThroughProvider(provider: string): Promise<string> {
  // If a pending sign-out was sent after the sign-in, it would end the new session.
  await flushPendingSignOut()
  markSignIn()
  markSessionBrief(false)
  const refusal = await startSignIn(provider)
  unmarkSignIn()
  return refusal
}

async function startSignIn(provider: string): Promise<string> {
  const shell = desktopShell()
  if (shell) return signInOnDesktop(shell, provider)
  const phone = phonePlatform()
  if (!phone) return signInInBrowser(provider)
  if (phone === 'ios' && provider === 'apple') return signInWithApple()
  if (phone === 'android' && provider === 'google') return signInWithGoogle()
  await callPlugin('QuenzoAuth', 'signIn', { provider, apiURL: getApiOrigin() })
  return reload()
}
