import { deviceStorage } from '../platform/deviceStorage.ts'
import { apiUrl } from './apiOrigin.ts'

const noteKey = 'quenzoSignOutDue'

let underWay: Promise<Response> | undefined

/** Notes on the device that the user wants to be signed out, until the service has heard of it. */
export const noteSignOut = () => deviceStorage.set(noteKey, 'true')

export const isSignOutDue = () => deviceStorage.get(noteKey) !== null

/** Carries a sign-out to the service. Its note goes with the answer, or it would end the next session too. */
export function sendSignOut(target: string | URL | Request, init?: RequestInit): Promise<Response> {
  const request = fetch(target, init)
    .then((response) => {
      if (response.status < 500) deviceStorage.remove(noteKey)
      return response
    })
    .finally(() => {
      if (underWay === request) underWay = undefined
    })
  underWay = request
  return request
}

/**
 * Sends a sign-out that never reached the service once more. Whatever reads or begins a session waits for it:
 * the cookie of a user who signed out without connection still opens their account. Rejects while the service
 * cannot be reached.
 */
export async function settleDueSignOut() {
  if (!isSignOutDue()) return
  await (underWay ??
    sendSignOut(apiUrl('/api/auth/sign-out'), {
      method: 'POST',
      credentials: 'include',
      headers: { 'Content-Type': 'application/json' },
      body: '{}',
    }))
  if (isSignOutDue()) throw new Error('The last sign-out has not reached the service')
}
