import type { IncomingMessage, ServerResponse } from 'node:http'

export type Handler = (request: IncomingMessage, response: ServerResponse, url: URL) => Promise<void> | void

export function answerJson(response: ServerResponse, status: number, body: unknown) {
  response.writeHead(status, { 'content-type': 'application/json' }).end(JSON.stringify(body))
}

/** A refusal in words. The accounts client looks for them under `message`, uploads and code checks under `error`. */
export const answerMessage = (response: ServerResponse, status: number, message: string) =>
  answerJson(response, status, { message, error: message })

/** Reads a text of at most 1 MB; a longer one reads as empty. */
export const readBody = async (request: IncomingMessage): Promise<string> =>
  (await readLongBody(request, 1_048_576)) ?? ''

/** Reads a text, or undefined if it has more than so many bytes. */
export async function readLongBody(request: IncomingMessage, longest: number): Promise<string | undefined> {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of request) {
    size += chunk.length
    if (size > longest) return undefined
    chunks.push(chunk)
  }
  return Buffer.concat(chunks).toString('utf8')
}

/** Reads a JSON object of at most 1 MB; anything else reads as an empty one. */
export async function readJson(request: IncomingMessage): Promise<Record<string, unknown>> {
  const text = await readBody(request)
  try {
    const body: unknown = JSON.parse(text)
    return typeof body === 'object' && body !== null ? { ...body } : {}
  } catch {
    return {}
  }
}
