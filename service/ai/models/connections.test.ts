import { once } from 'node:events'
import { createServer } from 'node:http'
import { pipeline, Readable } from 'node:stream'
import { expect, test } from 'vitest'
import type { AiOverview, ChatModelCatalog } from '../../../src/contracts/ai/models.ts'
import { startService, type Visitor } from '../../testService.ts'
import { refuse, startModelServer } from '../testModelServer.ts'
import { goodChatModel } from './connectProvider.ts'
import { capabilitiesOf } from './discoverModels.ts'
import { providerAddresses } from './providers.ts'

const service = await startService()

async function call(visitor: Visitor, procedure: string, json: object = {}) {
  const answer = await (await visitor.post(`/trpc/${procedure}`, { json })).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

const models = ['text-embedding-3', 'gpt-5-codex', 'gpt-4o-preview', 'gpt-4o', 'whisper-1'].map((id) => ({
  id,
}))

/** A provider that lists its models to anybody, and answers the right key alone. */
const provider = await startModelServer((_, response, { headers }) => {
  if (headers.authorization !== 'Bearer good') refuse(response, 401, 'Incorrect API key')
  else response.writeHead(200, { 'content-type': 'application/json' }).end('{}')
}, models)
providerAddresses.openai = provider.baseURL

test('a good key lets the assistant work at once, a wrong one is refused in the provider’s words', async () => {
  const ada = await service.visitor().signUp('ada@example.com')
  expect(await call(ada, 'aiKey.upsert', { provider: 'openai', key: 'wrong' })).toBe('Incorrect API key')
  const overview: AiOverview = await call(ada, 'aiKey.upsert', {
    provider: 'openai',
    name: 'Mine',
    key: 'good',
  })
  expect(overview.connections).toMatchObject([{ name: 'Mine', models: [{ modelKey: 'gpt-4o' }] }])
  expect(JSON.stringify(overview)).not.toContain('good')
  const catalog: ChatModelCatalog = await (await ada.fetch('/api/chat/models')).json()
  expect(catalog.models).toMatchObject([
    { id: catalog.defaultModelId, label: 'Mine', name: 'gpt-4o', supportsVision: true },
  ])
})

test('a provider that is connected again after a lost answer is there once, and another one beside it with a model', async () => {
  const ada = await service.visitor().signUp('again@example.com')
  const connect = async (name: string) => {
    const answer = await call(ada, 'aiKey.upsert', { provider: 'openai', name, key: 'good' })
    return answer.connections.map((connection: { name: string }) => connection.name)
  }
  for (const name of ['Mine', 'Mine', 'Mine 2']) expect(await connect(name)).toEqual(['Mine'])
  expect(await connect('Ours')).toEqual(['Mine', 'Ours'])
  const { models }: ChatModelCatalog = await (await ada.fetch('/api/chat/models')).json()
  expect(models.map(({ label }) => label)).toEqual(['Mine', 'Ours'])
})

test('a model that people add by hand searches the web, until they switch that off', async () => {
  const ada = await service.visitor().signUp('hand@example.com')
  const { connections }: AiOverview = await call(ada, 'aiKey.upsert', { provider: 'openai', key: 'good' })
  const searches = async (capabilities: object) => {
    const model = { connectionId: connections[0]?.id, modelKey: 'mine', name: 'Mine', capabilities }
    await call(ada, 'aiKey.upsertModel', model)
    const { models }: ChatModelCatalog = await (await ada.fetch('/api/chat/models')).json()
    return models.find(({ name }) => name === 'Mine')?.supportsWebSearch
  }
  expect(await searches({ chat: true, tools: true })).toBe(true)
  expect(await searches({ chat: true, tools: true, webSearch: false })).toBe(false)
})

test.each([
  [200, 'The answer of the provider is too long.'],
  [500, 'The provider answered 500.'],
])('a provider that never stops answering %i is cut off', async (status, message) => {
  let sent = 0
  const endless = createServer((_, response) => {
    response.writeHead(status, { 'content-type': 'application/json' })
    const megabyte = Buffer.alloc(1_000_000, ' ')
    const source = new Readable({
      read() {
        sent += 1
        this.push(sent < 60 ? megabyte : null)
      },
    })
    pipeline(source, response, () => {})
  }).listen(0)
  await once(endless, 'listening')
  const address = endless.address()
  const port = typeof address === 'object' && address?.port
  const ada = await service.visitor().signUp(`endless${status}@example.com`)
  const connection = { provider: 'custom', key: 'good', baseURL: `http://localhost:${port}/v1` }
  expect(await call(ada, 'aiKey.upsert', connection)).toBe(message)
  expect(sent).toBeLessThan(40)
  endless.close()
})

test.each([
  [404, '404 page not found'],
  [200, '{"error":"Unexpected endpoint"}'],
  [200, '<!doctype html>'],
])(
  'an address without its "/v1" is refused with the right one, though it answers %i %s',
  async (status, text) => {
    const atHome = createServer(({ url }, response) => {
      if (url === '/v1/models') response.end(JSON.stringify({ data: models }))
      else response.writeHead(status).end(text)
    }).listen(0)
    await once(atHome, 'listening')
    const address = atHome.address()
    const baseURL = `http://localhost:${typeof address === 'object' && address?.port}`
    const ada = await service.visitor().signUp(`home${text.length}@example.com`)
    const connection = { provider: 'ollama', key: 'keyless', baseURL }
    expect(await call(ada, 'aiKey.upsert', connection)).toBe(`The models of this server are at ${baseURL}/v1`)
    atHome.close()
  },
)

test('a list of models without end is cut off', async () => {
  const list = Array.from({ length: 300_000 }, (_, index) => ({
    id: index === 1 ? 'x'.repeat(300) : `m${index}`,
  }))
  const long = await startModelServer((_, response) => response.end('{}'), list)
  const ada = await service.visitor().signUp('list@example.com')
  const connection = { provider: 'custom', key: 'good', baseURL: long.baseURL }
  const { connections }: AiOverview = await call(ada, 'aiKey.upsert', connection)
  const found = await call(ada, 'aiKey.discoverModels', { connectionId: connections[0]?.id })
  expect(found).toHaveLength(4999)
})

test('with AI switched off, no model answers', async () => {
  const ada = await service.visitor().signUp('off@example.com')
  await call(ada, 'aiKey.upsert', { provider: 'openai', key: 'good' })
  await call(ada, 'config.set', { key: 'aiEnabled', value: false })
  expect(await (await ada.fetch('/api/chat/models')).json()).toMatchObject({ models: [] })
  const messages = [{ id: 'u', role: 'user', parts: [{ type: 'text', text: 'hello' }] }]
  expect((await ada.post('/api/chat', { messages })).status).toBe(503)
})

test('nobody reaches the connection of another account', async () => {
  const [ada, eve] = [
    await service.visitor().signUp('owner@example.com'),
    await service.visitor().signUp('eve@example.com'),
  ]
  const { connections }: AiOverview = await call(ada, 'aiKey.upsert', { provider: 'openai', key: 'good' })
  const [connection] = connections
  const model = { modelKey: 'm', name: 'm', capabilities: {} }
  const refused = await Promise.all([
    call(eve, 'aiKey.discoverModels', { connectionId: connection?.id }),
    call(eve, 'aiKey.update', { id: connection?.id, enabled: false }),
    call(eve, 'aiKey.upsertModel', { ...model, connectionId: connection?.id }),
    call(eve, 'aiKey.setBinding', { feature: 'chat', modelId: connection?.models[0]?.id }),
  ])
  expect(refused.every((answer) => /does not exist/.test(answer))).toBe(true)
})

test('a model whose deletion got no answer is deleted again without a word', async () => {
  const user = await service.visitor().signUp('twice@example.com')
  const { connections }: AiOverview = await call(user, 'aiKey.upsert', { provider: 'openai', key: 'good' })
  const [model, ...others] = connections[0]?.models ?? []
  for (const _ of ['first', 'again']) {
    const overview: AiOverview = await call(user, 'aiKey.deleteModel', { id: model?.id })
    expect(overview.connections[0]?.models).toEqual(others)
  }
})

test('a service that others reach leads nobody into its own network', async () => {
  const open = await startService({ allowsPrivateAddresses: false })
  const eve = await open.visitor().signUp('eve@example.com')
  const refusals = new Set<string>()
  for (const baseURL of [provider.baseURL, 'https://localhost:1', 'https://nowhere.invalid']) {
    refusals.add(await call(eve, 'aiKey.upsert', { provider: 'custom', key: 'good', baseURL }))
  }
  // The same words for each, or she would learn which names and ports there are.
  expect([...refusals]).toEqual([expect.stringContaining('outside its own network')])
  // Only the outgoing proxy may know its name.
  providerAddresses.siliconflow = 'https://nowhere.invalid'
  const answer = await call(eve, 'aiKey.upsert', { provider: 'siliconflow', key: 'good' })
  expect(answer).toBe('The provider cannot be reached.')
})

test('a sign-in at a provider leads back to our own page only', async () => {
  const ada = await service.visitor().signUp('oauth@example.com')
  const start = (callbackUrl: string) =>
    call(ada, 'aiKey.startOAuth', { provider: 'openrouter', callbackUrl, codeChallenge: 'c'.repeat(43) })
  const { authorizationUrl } = await start(`${service.origin}/ai-provider-callback`)
  expect(authorizationUrl).toContain('code_challenge_method=S256')
  expect(await start('https://evil.example/ai-provider-callback')).toBe(
    'This page may not connect a provider.',
  )
})

test('a sign-in at a provider whose answer was lost is connected once, and the page learns of it', async () => {
  const used = new Set<string>()
  const router = await startModelServer((request, response) => {
    const code = 'code' in request ? String(request.code) : undefined
    if (code && used.has(code)) refuse(response, 403, 'Invalid code')
    else response.writeHead(200, { 'content-type': 'application/json' }).end(`{"key":"good ${code}"}`)
    if (code) used.add(code)
  }, models)
  providerAddresses.openrouter = router.baseURL
  const ada = await service.visitor().signUp('lost@example.com')
  const request = { provider: 'openrouter', code: 'once', codeVerifier: 'v'.repeat(43) }
  const complete = () => call(ada, 'aiKey.completeOAuth', request)
  expect(await Promise.all([complete(), complete()])).toEqual([null, null])
  expect(await complete()).toBeNull()
  await call(ada, 'aiKey.completeOAuth', { ...request, code: 'another' })
  const { result } = await (await ada.fetch('/trpc/aiKey.overview')).json()
  const names = result.data.json.connections.map(({ name }: { name: string }) => name)
  expect(names).toEqual(['OpenRouter', 'OpenRouter 2'])
})

test.each([
  ['text-embedding-3-large', { embedding: true }],
  ['BAAI/bge-reranker-v2', { rerank: true }],
  ['whisper-1', { transcription: true }],
  ['black-forest-labs/FLUX.1', { imageGeneration: true }],
  ['tts-1', {}],
  ['deepseek-chat', { chat: true, tools: true, webSearch: true, vision: false, reasoning: true }],
])('%s can do %j', (id, capabilities) => {
  expect(capabilitiesOf(id)).toEqual(capabilities)
})

test('a model to begin with chats, and is no preview', () => {
  const found = models.map(({ id }) => ({ modelKey: id, name: id, capabilities: capabilitiesOf(id) }))
  expect(goodChatModel(found)?.modelKey).toBe('gpt-4o')
})
