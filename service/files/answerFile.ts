import type { IncomingMessage, ServerResponse } from 'node:http'
import { pipeline } from 'node:stream/promises'
import { byteRange } from './byteRange.ts'
import type { StoredContent } from './storage/StoragePlace.ts'

/** Sends a file, or the requested range. */
export async function answerFile(
  request: IncomingMessage,
  response: ServerResponse,
  { size, open }: StoredContent,
  uniqueName: string,
  headers: Record<string, string>,
) {
  const tag = `"${uniqueName}"`
  response.setHeaders(
    new Map(
      Object.entries({
        ...headers,
        etag: tag,
        // Forces revalidation, which checks the session.
        'cache-control': 'private, no-cache',
        'accept-ranges': 'bytes',
      }),
    ),
  )
  if (request.headers['if-none-match'] === tag) return response.writeHead(304).end()

  const known = request.headers['if-range'] ?? tag
  const range = known === tag ? byteRange(request.headers.range, size) : undefined
  if (range === 'outside') return response.writeHead(416, { 'content-range': `bytes */${size}` }).end()
  const { start, end } = range ?? { start: 0, end: size - 1 }
  if (range) response.setHeader('content-range', `bytes ${start}-${end}/${size}`)
  const length = { 'content-length': end - start + 1 }
  if (request.method === 'HEAD' || size === 0) return response.writeHead(range ? 206 : 200, length).end()
  const content = await open({ start, end })
  response.writeHead(range ? 206 : 200, length)
  // Without them, a file whose beginning is damaged would look like a service that is gone.
  response.flushHeaders()
  // Media players abort requests all the time. A disk error shows as a truncated response.
  await pipeline(content, response).catch(() => {
    // It stays open if the player has left before the first byte.
    content.destroy()
    response.destroy()
  })
}
