import { inferAdditionalFields, twoFactorClient, usernameClient } from 'better-auth/client/plugins'
import { createAuthClient } from 'better-auth/react'
import { callPlugin, phonePlatform } from '../../platform/phoneShell.ts'
import { apiUrl, getApiOrigin } from '../apiOrigin.ts'
import { event } from '../event.ts'
import { assertOwnSession } from './ownSession.ts'
import { flushPendingSignOut, sendSignOut } from './pendingSignOut.ts'
import { sessionPreloadFetch } from './sessionPreload.ts'
import { sendSignIn } from './signInMark.ts'
import { markSignOutPending } from './signOutMark.ts'

const signOutUrl = apiUrl('/api/auth/sign-out')
const changesAccount =
  /\/(?:update-user|change-password|link-social|unlink-account|two-factor\/(?:enable|disable))\b/
const startsSession = /\/(?:sign-in|sign-up|two-factor\/verify-\w+)\b/

async function authFetch(target: string | URL | Request, init?: RequestInit): Promise<Response> {
  if (String(target) === signOutUrl) return sendSignOut(target, init)
  await flushPendingSignOut()
  if (changesAccount.test(String(target))) await assertOwnSession()
  const send = () => sessionPreloadFetch(target, init)
  return startsSession.test(String(target)) ? sendSignIn(send) : send()
}

export const authClient = createAuthClient({
  baseURL: apiUrl('/api/auth'),
  plugins: [
    usernameClient(),
    twoFactorClient(),
    inferAdditionalFields({ user: { role: { type: 'string', required: false, input: false } } }),
  ],
  fetchOptions: { credentials: 'include', customFetchImpl: authFetch },
})

export const { useSession, signIn } = authClient

/**
 * Signs out locally at once. The service and the phone application follow in the background, or at the next page
 * load.
 */
export async function signOutUser(): Promise<void> {
  markSignOutPending()
  event.emit('user:token', null)
  event.emit('user:signout')
  authClient
    .signOut({ fetchOptions: { keepalive: true } })
    .catch((error) => console.error('Background sign-out failed', error))
  if (phonePlatform()) {
    callPlugin('QuenzoAuth', 'signOut', { apiURL: getApiOrigin() }).catch((error) =>
      console.error('Native session cleanup failed', error),
    )
  }
}
