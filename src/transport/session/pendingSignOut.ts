import { apiUrl } from '../apiOrigin.ts'
import { serviceFetch } from '../serviceFetch.ts'
import { forgetSignOut, isSignOutPending } from './signOutMark.ts'

let inFlight: Promise<Response> | undefined

/** Sends a sign-out. The response clears the mark, or the next session would be signed out too. */
export function sendSignOut(target: string | URL | Request, init?: RequestInit): Promise<Response> {
  const request = serviceFetch(target, init)
    .then((response) => {
      if (response.status < 500) forgetSignOut()
      return response
    })
    .finally(() => {
      if (inFlight === request) inFlight = undefined
    })
  inFlight = request
  return request
}

/**
 * Retries a sign-out that never reached the service. Await it before reading or starting a session: the cookie of a
 * user who signed out offline is still valid. Rejects while the service cannot be reached.
 */
export async function flushPendingSignOut() {
  if (!isSignOutPending()) return
  await (inFlight ??
    sendSignOut(apiUrl('/api/auth/sign-out'), {
      method: 'POST',
      credentials: 'include',
      headers: { 'Content-Type': 'application/json' },
      body: '{}',
    }))
  if (isSignOutPending()) throw new Error('The last sign-out has not reached the service')
}
