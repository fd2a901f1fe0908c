import type { IncomingMessage, ServerResponse } from 'node:http'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import worker from '../../edge/worker.ts'
import type { Handler } from './answers.ts'
import { pageAssets } from './pageAssets.ts'

/**
 * Serves the built client as the hosted site does: the edge worker answers, with the files of `folder`. Its links and its
 * questions to the service hold `publicOrigin`, since a visitor could write anything into the Host header.
 */
export function pageFiles(folder: string, publicOrigin: string): Handler {
  const env = { ASSETS: pageAssets(folder), PUBLIC_API_ORIGIN: publicOrigin }
  const compressed = new Map<string, Promise<Buffer>>()

  /** Files are compressed once. What the worker has changed has no tag. */
  function compress(body: Buffer, tag: string | null): Promise<Buffer> {
    const packed = (tag && compressed.get(tag)) || promisify(gzip)(body)
    if (tag) compressed.set(tag, packed)
    return packed
  }

  async function send(request: IncomingMessage, response: ServerResponse, answer: Response) {
    response.statusCode = answer.status
    response.setHeaders(answer.headers)
    response.setHeader('vary', 'accept-encoding')
    if (answer.status === 304) return response.end()
    const body = Buffer.from(await answer.arrayBuffer())
    const isPacked =
      /text|javascript|json|svg/.test(answer.headers.get('content-type') ?? '') &&
      /\bgzip\b/.test(String(request.headers['accept-encoding']))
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
    // No page reads what a request brings along, and the platform's class refuses TRACE.
    const method = request.method === 'TRACE' ? 'OPTIONS' : request.method
    await send(request, response, await worker.fetch(new Request(url, { method, headers }), env))
  }
}
