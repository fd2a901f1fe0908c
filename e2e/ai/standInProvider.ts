import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { createServer, type IncomingMessage } from 'node:http'
import { json } from 'node:stream/consumers'

/** The only key that it accepts. */
export const goodKey = 'good-key'

const named = ['gpt-4o', 'whisper-1', 'gpt-image-1', 'text-embedding-3-small']

/** As many as large providers have. */
const models = [...named, ...Array.from({ length: 500 }, (_, index) => `maker/chat-${index}`)]

/** Gives a key to those who know the secret behind the digest with which they came. */
async function knowsSecret(request: IncomingMessage): Promise<boolean> {
  const { code, code_verifier: secret } = (await json(request)) as Record<string, string>
  return (
    createHash('sha256')
      .update(secret ?? '')
      .digest('base64url') === code
  )
}

/** A provider of models with the usual interface, and with a sign-in that everybody passes. */
export async function startProvider() {
  let isSilent = false
  const server = createServer(async (request, response) => {
    if (isSilent) return
    const answer = (status: number, body: object) =>
      response.writeHead(status, { 'content-type': 'application/json' }).end(JSON.stringify(body))
    const { pathname, searchParams } = new URL(request.url ?? '/', 'http://localhost')
    if (pathname === '/auth') {
      const location = `${searchParams.get('callback_url')}?code=${searchParams.get('code_challenge')}`
      return response.writeHead(302, { location }).end()
    }
    if (pathname.endsWith('/auth/keys')) {
      return (await knowsSecret(request)) ? answer(200, { key: goodKey }) : answer(403, {})
    }
    if (request.method === 'GET') return answer(200, { data: models.map((id) => ({ id })) })
    if (request.headers.authorization !== `Bearer ${goodKey}`) {
      return answer(401, { error: { message: 'Incorrect API key' } })
    }
    const delta = { content: 'Greetings from the provider' }
    response
      .writeHead(200, { 'content-type': 'text/event-stream' })
      .end(
        `data: ${JSON.stringify({ choices: [{ delta }], usage: { total_tokens: 1500 } })}\n\ndata: [DONE]\n\n`,
      )
  }).listen(0)
  await once(server, 'listening')
  const address = server.address()
  const port = typeof address === 'object' && address ? address.port : 0
  return {
    baseURL: `http://localhost:${port}/v1`,
    /** Takes requests from now on, and never answers. */
    fallSilent() {
      isSilent = true
    },
    close() {
      server.close()
      server.closeAllConnections()
    },
  }
}
