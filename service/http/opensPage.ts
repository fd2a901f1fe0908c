import type { IncomingMessage } from 'node:http'

/** Over plain HTTP, browsers send `sec-fetch-dest` to localhost only. Requests for images never accept HTML. */
export const opensPage = ({ headers }: IncomingMessage) =>
  headers['sec-fetch-dest'] ? headers['sec-fetch-dest'] === 'document' : headers.accept?.includes('text/html')
