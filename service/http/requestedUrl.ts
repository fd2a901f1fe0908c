import type { IncomingMessage } from 'node:http'

/** Half a million would take seconds to parse, in which nobody is answered. */
const mostParameters = 1000

/** Returns the request's URL, or undefined if it can't be read. */
export function requestedUrl(request: IncomingMessage): URL | undefined {
  // Libraries build whole addresses with it.
  if (!URL.canParse(`http://${request.headers.host ?? 'localhost'}`)) return undefined
  const target = request.url ?? '/'
  // As a relative URL, "//api/x" would be a host.
  const url = URL.parse(target.startsWith('/') ? `http://localhost${target}` : target)
  if (url && url.search.split('&', mostParameters + 1).length > mostParameters) return undefined
  try {
    if (url) decodeURIComponent(url.pathname)
    return url ?? undefined
  } catch {
    return undefined
  }
}
