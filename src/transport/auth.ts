import { twoFactorClient, usernameClient } from 'better-auth/client/plugins'
import { createAuthClient } from 'better-auth/react'
import { callPlugin, phonePlatform } from '../platform/phoneShell.ts'
import { apiUrl, getApiOrigin } from './apiOrigin.ts'
import { noteSignOut, sendSignOut, settleDueSignOut } from './dueSignOut.ts'
import { event } from './event.ts'
import { sessionPreloadFetch } from './sessionPreload.ts'
import { noteSignIn } from './signInMark.ts'

const signOutUrl = apiUrl('/api/auth/sign-out')
const beginsSession = /\/(?:sign-in|sign-up|two-factor\/verify-\w+)\b/

async function authFetch(target: string | URL | Request, init?: RequestInit): Promise<Response> {
  if (String(target) === signOutUrl) return sendSignOut(target, init)
  await settleDueSignOut()
  if (beginsSession.test(String(target))) noteSignIn()
  return sessionPreloadFetch(target, init)
}

/** The client's only door to the accounts of the service. */
export const authClient = createAuthClient({
  baseURL: apiUrl('/api/auth'),
  plugins: [usernameClient(), twoFactorClient()],
  fetchOptions: { credentials: 'include', customFetchImpl: authFetch },
})

export const { useSession, signIn } = authClient

/** Signs out here at once; the service and the phone hear of it in the background, or at the next page load. */
export async function signOutUser(): Promise<void> {
  noteSignOut()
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
