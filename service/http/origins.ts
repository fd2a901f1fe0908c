import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Settings } from '../settings.ts'

/** The origin of pages that this server itself delivered, as the browser addressed it. */
export const ownOrigin = (host: string | null | undefined) => `http://${host}`

/** A page of another site may carry the user's cookie; only a missing or a known Origin may write with it. */
export function isForeign(request: IncomingMessage, settings: Settings): boolean {
  const { origin, host } = request.headers
  if (!origin) return false
  return ![ownOrigin(host), settings.publicOrigin, ...settings.pageOrigins].includes(origin)
}

const reads = new Set(['GET', 'HEAD', 'OPTIONS'])

export function isForeignWrite(request: IncomingMessage, settings: Settings): boolean {
  return (
    !reads.has(request.method ?? 'GET') && Boolean(request.headers.cookie) && isForeign(request, settings)
  )
}

/** Answers true when the request was only the browser's question whether it may ask. */
export function answerCors(request: IncomingMessage, response: ServerResponse, settings: Settings): boolean {
  const { origin } = request.headers
  if (origin && settings.pageOrigins.includes(origin)) {
    response.setHeader('access-control-allow-origin', origin)
    response.setHeader('access-control-allow-credentials', 'true')
    response.setHeader('vary', 'origin')
  }
  if (request.method !== 'OPTIONS') return false
  response.setHeader('access-control-allow-methods', 'GET, POST')
  response.setHeader('access-control-allow-headers', 'content-type, authorization, x-quenzo-locale')
  response.setHeader('access-control-max-age', '600')
  response.writeHead(204).end()
  return true
}
