import type { IncomingMessage } from 'node:http'

/** The address that a request asks for, or undefined when its path cannot be decoded. */
export function requestedUrl(request: IncomingMessage): URL | undefined {
  const target = request.url ?? '/'
  // Read as a relative link, "//api/x" would name a host.
  const url = URL.parse(target.startsWith('/') ? `http://localhost${target}` : target)
  try {
    if (url) decodeURIComponent(url.pathname)
    return url ?? undefined
  } catch {
    return undefined
  }
}
