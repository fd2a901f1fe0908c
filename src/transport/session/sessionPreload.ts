import { serviceFetch, wholeAnswer } from '../serviceFetch.ts'
import { flushPendingSignOut } from './pendingSignOut.ts'
import { getSessionUrl, requestSession } from './requestSession.ts'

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
  preloaded = takeStartupSession() ?? flushPendingSignOut().then(() => requestSession(serviceFetch))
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

function takeStartupSession(): Promise<Response> | undefined {
  const request = window.__quenzoStartupSession
  delete window.__quenzoStartupSession
  return request && wholeAnswer(() => request)
}
