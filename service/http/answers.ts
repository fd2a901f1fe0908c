import type { IncomingMessage, ServerResponse } from 'node:http'

export type Handler = (request: IncomingMessage, response: ServerResponse, url: URL) => Promise<void> | void

/** Milliseconds. */
const patience = 60_000

/**
 * Ends the connection of a client that no longer sends the rest of its request, or no longer reads its answer: either would
 * stay in memory. Answers that are still being made, as by a model that draws, have as long as they need.
 */
export const endStalled = (request: IncomingMessage, response: ServerResponse) =>
  response.setTimeout(patience, () => {
    if (!request.complete || response.writableLength > 0) response.destroy()
  })

export function answerJson(response: ServerResponse, status: number, body: unknown) {
  response.writeHead(status, { 'content-type': 'application/json' }).end(JSON.stringify(body))
}

/** An error response. The accounts client reads `message`, uploads and code checks read `error`. */
export const answerMessage = (response: ServerResponse, status: number, message: string) =>
  answerJson(response, status, { message, error: message })

/** Reads a body of at most 1 MB; a longer one becomes an empty string. */
export const readBody = async (request: IncomingMessage): Promise<string> =>
  (await readLongBody(request, 1_048_576)) ?? ''

/** Reads a text, or returns undefined if it exceeds the limit. */
export const readLongBody = async (request: IncomingMessage, longest: number): Promise<string | undefined> =>
  (await readBytes(request, longest))?.toString('utf8')

/** Reads a body, or returns undefined if it exceeds the limit. */
export async function readBytes(request: IncomingMessage, longest: number): Promise<Buffer | undefined> {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of request) {
    size += chunk.length
    // Read to its end all the same: the client's next request comes behind it.
    if (size <= longest) chunks.push(chunk)
    else chunks.length = 0
  }
  return size > longest ? undefined : Buffer.concat(chunks)
}

/** Reads a JSON object of at most 1 MB; anything else becomes an empty object. */
export async function readJson(request: IncomingMessage): Promise<Record<string, unknown>> {
  const text = await readBody(request)
  try {
    const body: unknown = JSON.parse(text)
    return typeof body === 'object' && body !== null ? { ...body } : {}
  } catch {
    return {}
  }
}
