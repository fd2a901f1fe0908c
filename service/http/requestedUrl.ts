import type { IncomingMessage } from 'node:http'

/** Returns the request's URL, or undefined if its path can't be decoded, or its host is none. */
export function requestedUrl(request: IncomingMessage): URL | undefined {
  // Libraries build whole addresses with it.
  if (!URL.canParse(`http://${request.headers.host ?? 'localhost'}`)) return undefined
  const target = request.url ?? '/'
  // As a relative URL, "//api/x" would be a host.
  const url = URL.parse(target.startsWith('/') ? `http://localhost${target}` : target)
  try {
    if (url) decodeURIComponent(url.pathname)
    return url ?? undefined
  } catch {
    return undefined
  }
}
