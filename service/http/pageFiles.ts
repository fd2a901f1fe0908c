import type { IncomingMessage, ServerResponse } from 'node:http'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import worker from '../../edge/worker.ts'
import type { Handler } from './answers.ts'
import { fetchTyped } from './outgoingProxy.ts'
import { pageAssets } from './pageAssets.ts'

/**
 * Serves the built client through the edge worker, as the hosted site does. Uses `publicOrigin` in links and API
 * requests, because the Host header is untrusted.
 */
export function pageFiles(folder: string, publicOrigin: string, ownOrigin = publicOrigin): Handler {
  const env = {
    ASSETS: pageAssets(folder),
    PUBLIC_API_ORIGIN: publicOrigin,
    SERVICE: {
      fetch: (address: string, options: RequestInit) =>
        fetchTyped(ownOrigin + address.slice(publicOrigin.length), options),
    },
  }
  const compressed = new Map<string, Promise<Buffer>>()

  /** Caches compressed files by ETag. Responses that the worker has modified have none. */
  function compress(body: Buffer, tag: string | null): Promise<Buffer> {
    const packed = (tag && compressed.get(tag)) || promisify(gzip)(body)
    if (tag) compressed.set(tag, packed)
    return packed
  }

  async function send(request: IncomingMessage, response: ServerResponse, answer: Response) {
    response.statusCode = answer.status
    response.setHeaders(answer.headers)
    const isText = /text|javascript|json|svg/.test(answer.headers.get('content-type') ?? '')
    // Videos ask for other encodings than the page that fetches them ahead, and would not find them in the cache.
    if (isText) response.setHeader('vary', 'accept-encoding')
    if (answer.status === 304) return response.end()
    const body = Buffer.from(await answer.arrayBuffer())
    const isPacked = isText && /\bgzip\b/.test(String(request.headers['accept-encoding']))
    const sent = isPacked ? await compress(body, answer.headers.get('etag')) : body
    if (isPacked) response.setHeader('content-encoding', 'gzip')
    response.setHeader('content-length', sent.length)
    response.end(request.method === 'HEAD' ? undefined : sent)
  }

  return async (request, response, { pathname, search }) => {
    const url = new URL(publicOrigin)
    url.pathname = pathname
    url.search = search
    const headers = new Headers()
    for (const [name, value] of Object.entries(request.headers)) headers.set(name, String(value))
    // The body is ignored.
    await send(
      request,
      response,
      await worker.fetch(new Request(url, { method: request.method, headers }), env),
    )
  }
}
