import type { IncomingMessage, ServerResponse } from 'node:http'
import { hostname, networkInterfaces } from 'node:os'
import type { Settings } from '../settings.ts'

/** The origin of pages that this server itself delivered, as the browser addressed it. */
const ownOrigin = (host: string | null | undefined) => `http://${host}`

/** Names that always mean this very machine. */
function machineNames(): string[] {
  const addresses = Object.values(networkInterfaces()).flatMap((list = []) => list)
  return [
    'localhost',
    hostname().toLowerCase(),
    ...addresses.map(({ address, family }) => (family === 'IPv6' ? `[${address}]` : address)),
  ]
}

/**
 * The pages to which mailed links may lead back. A request names its own host: believed blindly, it could have
 * the link that resets somebody's password lead to a site of a stranger.
 */
export function linkOrigins(host: string | null | undefined, settings: Settings): string[] {
  const known = [settings.publicOrigin, ...settings.pageOrigins]
  const own = URL.parse(ownOrigin(host))
  return own && machineNames().includes(own.hostname) ? [...known, own.origin] : known
}

/** Only a missing or a known Origin may write in the user's name. */
function isForeign(request: IncomingMessage, settings: Settings): boolean {
  const { origin, host } = request.headers
  if (!origin) return false
  return ![ownOrigin(host), settings.publicOrigin, ...settings.pageOrigins].includes(origin)
}

const reads = new Set(['GET', 'HEAD', 'OPTIONS'])

/** Ends a sign-in on the provider's own site. The library checks that the `state` in it was given to this browser. */
const providerCallback = /^\/api\/auth\/callback\/[\w-]+$/

/**
 * Whether a page of another site writes in the user's name. Elsewhere that takes their cookie, but a sign-in brings a
 * cookie itself: a stranger's form could sign readers in to the stranger's account, where their next notes would go.
 */
export function isForeignWrite(request: IncomingMessage, { pathname }: URL, settings: Settings): boolean {
  if (reads.has(request.method ?? 'GET') || providerCallback.test(pathname)) return false
  const isInTheirName = Boolean(request.headers.cookie) || pathname.startsWith('/api/auth/')
  return isInTheirName && isForeign(request, settings)
}

/** What the pages of all other sites may read. Browsers send no cookies there. */
const isOpenToAll = ({ pathname }: URL) => pathname.startsWith('/api/v1/')

/** Answers true when the request was only the browser's question whether it may ask. */
export function answerCors(
  request: IncomingMessage,
  response: ServerResponse,
  url: URL,
  settings: Settings,
): boolean {
  const { origin } = request.headers
  if (origin && settings.pageOrigins.includes(origin)) {
    response.setHeader('access-control-allow-origin', origin)
    response.setHeader('access-control-allow-credentials', 'true')
    // An upload in parts ends with the tags of all parts.
    response.setHeader('access-control-expose-headers', 'etag, x-conversation-id, x-cloud-turn-id')
    response.setHeader('vary', 'origin')
  } else if (isOpenToAll(url)) {
    response.setHeader('access-control-allow-origin', '*')
  }
  if (request.method !== 'OPTIONS') return false
  response.setHeader('access-control-allow-methods', 'GET, POST, PUT')
  response.setHeader('access-control-allow-headers', 'content-type, authorization, x-quenzo-locale')
  response.setHeader('access-control-max-age', '600')
  response.writeHead(204).end()
  return true
}
