import type { IncomingMessage, ServerResponse } from 'node:http'
import { pipeline } from 'node:stream/promises'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'

const compress = promisify(brotliCompress)
const options = { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }

/** Bytes. Compressing smaller responses takes longer than sending them. */
const compressedFrom = 100_000

/**
 * Compresses long responses, such as note histories with up to 20 MB of similar texts. What a client wants in pieces is sent
 * as it comes.
 */
export async function sendAnswer(request: IncomingMessage, response: ServerResponse, answer: Response) {
  response.statusCode = answer.status
  for (const [name, value] of answer.headers) response.setHeader(name, value)
  if (request.headers['trpc-accept'] === 'application/jsonl' && answer.body) {
    // Proxies would wait for more.
    response.setHeader('x-accel-buffering', 'no')
    // Fails when the client stops reading, which ends the procedure too.
    return pipeline(answer.body, response).catch(() => {})
  }
  const body = Buffer.from(await answer.arrayBuffer())
  const isPacked = body.length >= compressedFrom && /\bbr\b/.test(String(request.headers['accept-encoding']))
  if (isPacked) response.setHeader('content-encoding', 'br')
  response.end(isPacked ? await compress(body, options) : body)
}
