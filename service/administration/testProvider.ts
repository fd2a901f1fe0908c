import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

interface Person {
  sub: string
  email: string
  name: string
}

/** A local OAuth provider that signs in `person` without asking. */
export async function startProvider(person: Person) {
  const provider = { person, origin: '', isDown: false, requests: 0, stop: () => {} }
  const server = createServer((request, response) => {
    provider.requests += 1
    // Answers neither now nor later.
    if (provider.isDown) return
    const url = new URL(request.url ?? '/', provider.origin)
    const answer = (body: object) =>
      response.writeHead(200, { 'content-type': 'application/json' }).end(JSON.stringify(body))

    if (url.pathname === '/discovery') {
      answer({
        issuer: provider.origin,
        authorization_endpoint: `${provider.origin}/authorize`,
        token_endpoint: `${provider.origin}/token`,
        userinfo_endpoint: `${provider.origin}/userinfo`,
      })
    } else if (url.pathname === '/authorize') {
      const back = new URL(url.searchParams.get('redirect_uri') ?? '')
      back.searchParams.set('state', url.searchParams.get('state') ?? '')
      back.searchParams.set('code', 'the code')
      response.writeHead(302, { location: back.href }).end()
    } else if (url.pathname === '/token') {
      answer({ access_token: 'the token', token_type: 'Bearer' })
    } else {
      answer(provider.person)
    }
  })
  await once(server.listen(0), 'listening')
  const { port } = server.address() as AddressInfo
  provider.origin = `http://localhost:${port}`
  provider.stop = () => {
    server.close()
    server.closeAllConnections()
  }
  return provider
}
