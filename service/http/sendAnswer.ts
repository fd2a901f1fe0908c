import type { IncomingMessage, ServerResponse } from 'node:http'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'

const compress = promisify(brotliCompress)
const options = { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }

/** Bytes. Compressing smaller responses takes longer than sending them. */
const compressedFrom = 100_000

/** Compresses long responses, such as note histories with up to 20 MB of similar texts. */
export async function sendAnswer(request: IncomingMessage, response: ServerResponse, answer: Response) {
  const body = Buffer.from(await answer.arrayBuffer())
  response.statusCode = answer.status
  for (const [name, value] of answer.headers) response.setHeader(name, value)
  const isPacked = body.length >= compressedFrom && /\bbr\b/.test(String(request.headers['accept-encoding']))
  if (isPacked) response.setHeader('content-encoding', 'br')
  response.end(isPacked ? await compress(body, options) : body)
}
