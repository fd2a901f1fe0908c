import type { IncomingMessage } from 'node:http'

/** Returns the request's URL, or undefined if its path can't be decoded. */
export function requestedUrl(request: IncomingMessage): URL | undefined {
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
