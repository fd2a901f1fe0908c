import { createReadStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { basename } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { answerMessage } from '../http/answers.ts'
import { byteRange } from './byteRange.ts'

/** Sends a file, or the requested range. */
export async function answerFile(
  request: IncomingMessage,
  response: ServerResponse,
  path: string,
  headers: Record<string, string>,
) {
  const size = (await stat(path).catch(() => undefined))?.size
  if (size === undefined) return answerMessage(response, 404, 'Not found')
  // Stored names are unique, so the name serves as the ETag. `no-cache` forces revalidation, which checks the session.
  const tag = `"${basename(path)}"`
  response.setHeaders(
    new Map(
      Object.entries({
        ...headers,
        etag: tag,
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
  response.writeHead(range ? 206 : 200, { 'content-length': end - start + 1 })
  if (request.method === 'HEAD' || size === 0) return response.end()
  // Media players abort requests all the time. A disk error shows as a truncated response.
  await pipeline(createReadStream(path, { start, end }), response).catch(() => response.destroy())
}
