import { apiUrl } from '../apiOrigin.ts'
import { serviceFetch } from '../serviceFetch.ts'
import { probeNativeSession } from './nativeSession.ts'
import { flushPendingSignOut } from './pendingSignOut.ts'

declare global {
  interface Window {
    /** The first session request, sent by the page's inline script on Android. */
    __quenzoStartupSession?: Promise<Response>
  }
}

let preloaded: Promise<Response> | undefined

/** Requests the session while the application's code still loads. */
export function startSessionPreload() {
  if (preloaded || typeof window === 'undefined') return
  preloaded = takeStartupSession() ?? flushPendingSignOut().then(requestSession)
  // The consumer handles the rejection; this avoids an "unhandled rejection" if there is none.
  preloaded.catch(() => {})
}

/** A `fetch` that serves the first session request from the preloaded one. */
export async function sessionPreloadFetch(
  target: string | URL | Request,
  init?: RequestInit,
): Promise<Response> {
  const request = target instanceof Request ? target : undefined
  const method = (init?.method ?? request?.method ?? 'GET').toUpperCase()
  if (method === 'GET' && (request?.url ?? String(target)) === getSessionUrl()) {
    const early = preloaded ?? takeStartupSession()
    preloaded = undefined
    const response = await early?.catch(() => undefined)
    if (response) return response
  }
  return serviceFetch(target, init)
}

/** Requests the session, unless the phone application knows that there is none. */
export async function requestSession(): Promise<Response> {
  if ((await probeNativeSession()) === false) {
    return new Response('null', { status: 200, headers: { 'Content-Type': 'application/json' } })
  }
  return serviceFetch(getSessionUrl(), { credentials: 'include' })
}

const getSessionUrl = () => apiUrl('/api/auth/get-session')

function takeStartupSession(): Promise<Response> | undefined {
  const request = window.__quenzoStartupSession
  delete window.__quenzoStartupSession
  return request
}
