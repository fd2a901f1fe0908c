import { once } from 'node:events'
import { createServer, type IncomingMessage } from 'node:http'
import type { SearchProviderId } from '../../../src/contracts/ai/webSearch.ts'
import { providerAddresses } from '../models/providers.ts'

/** The only key that they accept. */
export const searchKey = 'good-search-key'

const page = { title: 'Ferry times', url: 'https://ferry.example/times' }
const text = 'The last ferry leaves at nine.'

/** Where each provider wants the key, and how it answers. */
const standIns: Record<SearchProviderId, [keyOf: (request: IncomingMessage) => unknown, answer: object]> = {
  tavily: [
    ({ headers }) => headers.authorization?.replace('Bearer ', ''),
    { results: [{ ...page, content: text }] },
  ],
  exa: [({ headers }) => headers['x-api-key'], { results: [{ ...page, text }] }],
  brave: [
    ({ headers }) => headers['x-subscription-token'],
    { web: { results: [{ ...page, description: text }] } },
  ],
  serpapi: [
    ({ url }) => URL.parse(url ?? '', 'http://localhost')?.searchParams.get('api_key'),
    { organic_results: [{ title: page.title, link: page.url, snippet: text }] },
  ],
}

/** Stands in for all providers of web search. Those named in `exhausted` have no searches left. */
export async function startSearchProviders() {
  const exhausted = new Set<SearchProviderId>()
  const server = createServer((request, response) => {
    const answer = (status: number, body: object) =>
      response.writeHead(status, { 'content-type': 'application/json' }).end(JSON.stringify(body))
    const id = request.url?.split('/')[1] as SearchProviderId
    const [keyOf, pages] = standIns[id]
    if (keyOf(request) !== searchKey) answer(401, { detail: { error: 'Invalid API key.' } })
    else if (exhausted.has(id)) answer(429, { error: 'No searches left.' })
    else answer(200, pages)
  }).listen(0)
  await once(server, 'listening')
  const address = server.address()
  const port = typeof address === 'object' && address ? address.port : 0
  for (const id of Object.keys(standIns)) providerAddresses[id] = `http://localhost:${port}/${id}`
  return { exhausted, close: () => server.close() }
}
