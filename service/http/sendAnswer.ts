import type { IncomingMessage, ServerResponse } from 'node:http'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'

const compress = promisify(brotliCompress)
const options = { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }

/** Bytes. Smaller answers arrive sooner as they are. */
const compressedFrom = 100_000

/** Sends an answer, compressed if it is long: the versions of one note can take twenty megabytes, which say much twice. */
export async function sendAnswer(request: IncomingMessage, response: ServerResponse, answer: Response) {
  const body = Buffer.from(await answer.arrayBuffer())
  response.statusCode = answer.status
  for (const [name, value] of answer.headers) response.setHeader(name, value)
  const isPacked = body.length >= compressedFrom && /\bbr\b/.test(String(request.headers['accept-encoding']))
  if (isPacked) response.setHeader('content-encoding', 'br')
  response.end(isPacked ? await compress(body, options) : body)
}
