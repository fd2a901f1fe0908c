import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { afterAll } from 'vitest'
import type { ModelMessage } from './models/ModelMessage.ts'

interface ModelRequest {
  model: string
  messages: ModelMessage[]
  tools?: unknown[]
  tool_choice?: string
  reasoning_effort?: string
}

type Answer = (request: ModelRequest, response: ServerResponse, head: IncomingMessage) => void

/**
 * A server of the usual interface that answers as the test says, until the test file ends. Without `models` it has no list
 * of them.
 */
export async function startModelServer(answer: Answer, models?: readonly object[]) {
  const requests: ModelRequest[] = []
  const server = createServer(async (head, response) => {
    if (head.method === 'GET') {
      if (!models) return refuse(response, 404, 'no list')
      return response
        .writeHead(200, { 'content-type': 'application/json' })
        .end(JSON.stringify({ data: models }))
    }
    const chunks: Buffer[] = []
    for await (const chunk of head) chunks.push(chunk)
    const request: ModelRequest = JSON.parse(Buffer.concat(chunks).toString() || '{}')
    requests.push(request)
    answer(request, response, head)
  }).listen(0)
  await once(server, 'listening')
  afterAll(() => {
    server.close()
    server.closeAllConnections()
  })
  const address = server.address()
  const port = typeof address === 'object' && address ? address.port : 0
  return { requests, baseURL: `http://localhost:${port}/v1` }
}

export const refuse = (response: ServerResponse, status: number, message: string) =>
  response
    .writeHead(status, { 'content-type': 'application/json' })
    .end(JSON.stringify({ error: { message } }))

export const chunk = (delta: object) => `data: ${JSON.stringify({ choices: [{ delta }] })}\n\n`
