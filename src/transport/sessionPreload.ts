import { apiUrl } from './apiOrigin.ts'
import { settleDueSignOut } from './dueSignOut.ts'
import { probeNativeSession } from './nativeSession.ts'

declare global {
  interface Window {
    /** The first session request, sent by the page itself on Android. */
    __quenzoStartupSession?: Promise<Response>
  }
}

let held: Promise<Response> | undefined

const getSessionUrl = () => apiUrl('/api/auth/get-session')

function takeStartupSession(): Promise<Response> | undefined {
  const request = window.__quenzoStartupSession
  delete window.__quenzoStartupSession
  return request
}

/** Asks the service who is signed in, unless the phone knows that nobody is. */
export async function requestSession(): Promise<Response> {
  if ((await probeNativeSession()) === false) {
    return new Response('null', { status: 200, headers: { 'Content-Type': 'application/json' } })
  }
  return fetch(getSessionUrl(), { credentials: 'include' })
}

/** Asks for the session while the application's code still loads. */
export function startSessionPreload() {
  if (held || typeof window === 'undefined') return
  held = takeStartupSession() ?? settleDueSignOut().then(requestSession)
  // Whoever takes the answer deals with its failure; without a taker it must not reach the console.
  held.catch(() => {})
}

/** A fetch that serves the first question for the session from the request that boot has already sent. */
export async function sessionPreloadFetch(
  target: string | URL | Request,
  init?: RequestInit,
): Promise<Response> {
  const request = target instanceof Request ? target : undefined
  const method = (init?.method ?? request?.method ?? 'GET').toUpperCase()
  if (method === 'GET' && (request?.url ?? String(target)) === getSessionUrl()) {
    const early = held ?? takeStartupSession()
    held = undefined
    const response = await early?.catch(() => undefined)
    if (response) return response
  }
  return fetch(target, init)
}
