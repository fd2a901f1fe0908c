import { apiUrl } from '../apiOrigin.ts'
import { probeNativeSession } from './nativeSession.ts'

export const getSessionUrl = () => apiUrl('/api/auth/get-session')

/**
 * Requests the session, unless the phone application knows that there is none. Each page has a copy of this in its HTML:
 * with `serviceFetch` imported here, that would be 30 KB larger.
 */
export async function requestSession(send: typeof fetch): Promise<Response> {
  if ((await probeNativeSession()) === false) {
    return new Response('null', { status: 200, headers: { 'Content-Type': 'application/json' } })
  }
  return send(getSessionUrl(), { credentials: 'include' })
}
