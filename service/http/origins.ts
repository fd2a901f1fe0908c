import type { IncomingMessage, ServerResponse } from 'node:http'
import { hostname, networkInterfaces } from 'node:os'
import type { Settings } from '../settings.ts'
import { isThisMachine } from './isThisMachine.ts'

/** The origin of pages served by this server, from the Host header. */
const ownOrigin = (host: string | null | undefined) => `http://${host}`

/** Host names and addresses of this machine. */
function machineNames(): string[] {
  const addresses = Object.values(networkInterfaces()).flatMap((list = []) => list)
  return [
    'localhost',
    hostname().toLowerCase(),
    ...addresses.map(({ address, family }) => (family === 'IPv6' ? `[${address}]` : address)),
  ]
}

/**
 * Allowed redirect targets of mailed links. The Host header is untrusted: otherwise a password reset link could
 * redirect to an attacker's site.
 */
export function linkOrigins(host: string | null | undefined, settings: Settings): string[] {
  const known = [settings.publicOrigin, ...settings.pageOrigins]
  const own = URL.parse(ownOrigin(host))
  return own && machineNames().includes(own.hostname) ? [...known, own.origin] : known
}

/**
 * Whether a service for this machine alone is asked by another name, which a foreign page has let lead here: it could sign up,
 * and reach the network of this machine.
 */
function isRebound(host: string | undefined, settings: Settings): boolean {
  const isLocal = (origin: string) => isThisMachine(URL.parse(origin)?.hostname.replace(/^\[|\]$/g, ''))
  return isThisMachine(settings.host) && isLocal(settings.publicOrigin) && !isLocal(ownOrigin(host))
}

/** Requests without an Origin header are allowed. */
function isForeign({ headers }: IncomingMessage, isAboutAccounts: boolean, settings: Settings): boolean {
  const { origin, host } = headers
  if (!origin) return false
  if (isRebound(host, settings)) return true
  // Blogs have domains of their own, which a proxy serves with HTTPS. Nobody signs in there.
  const blogOrigin = isAboutAccounts ? [] : [`https://${host}`]
  return ![ownOrigin(host), ...blogOrigin, settings.publicOrigin, ...settings.pageOrigins].includes(origin)
}

/**
 * Why nobody can sign in on a page that this server has sent, behind HTTPS or under another name than the setting: the refusal
 * looks like a wrong password there.
 */
export function originAdvice({ headers }: IncomingMessage, { publicOrigin }: Settings): string | undefined {
  const { origin, host } = headers
  if (!origin || URL.parse(origin)?.host !== host) return undefined
  return `Nobody can sign in at ${origin}: QUENZO_ORIGIN is ${publicOrigin}. Set it to the address that people open.`
}

const reads = new Set(['GET', 'HEAD', 'OPTIONS'])

/** OAuth callback with a POST from the provider's site. The library verifies its `state`. */
const providerCallback = /^\/api\/auth\/callback\/[\w-]+$/

/**
 * CSRF protection. It covers requests with cookies and, because a sign-in sets a cookie, all of /api/auth: otherwise
 * another site could sign users in to an attacker's account.
 */
export function isForeignWrite(request: IncomingMessage, { pathname }: URL, settings: Settings): boolean {
  if (reads.has(request.method ?? 'GET') || providerCallback.test(pathname)) return false
  const isAboutAccounts = pathname.startsWith('/api/auth/')
  const isInTheirName = Boolean(request.headers.cookie) || isAboutAccounts
  return isInTheirName && isForeign(request, isAboutAccounts, settings)
}

/** Public data, readable from any origin without credentials. */
const isOpenToAll = ({ pathname }: URL) => pathname.startsWith('/api/v1/')

const sentHeaders = 'content-type, authorization, x-quenzo-locale, x-entity-id, x-file-name, trpc-accept'

/** Multipart uploads read the ETag of each part, Apps are checked against their digests, and the device's clock by the date. */
const readableHeaders = [
  ...['date', 'etag', 'x-conversation-id', 'x-cloud-turn-id'],
  ...['x-quenzo-release-id', 'x-quenzo-artifact-sha256', 'x-quenzo-resource-sha256'],
].join(', ')

/** Returns true if it handled a CORS preflight. */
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
    response.setHeader('access-control-expose-headers', readableHeaders)
    response.setHeader('vary', 'origin')
  } else if (isOpenToAll(url)) {
    response.setHeader('access-control-allow-origin', '*')
  }
  if (request.method !== 'OPTIONS') return false
  response.setHeader('access-control-allow-methods', 'GET, POST, PUT, PATCH, DELETE')
  response.setHeader('access-control-allow-headers', sentHeaders)
  response.setHeader('access-control-max-age', '600')
  response.writeHead(204).end()
  return true
}
