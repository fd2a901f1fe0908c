import { expect, test } from 'vitest'
import type { AiOverview } from '../../../src/contracts/ai/models.ts'
import { startService } from '../../testService.ts'
import { ask, call, connect, question } from '../chat/testChat.ts'
import { chunk, startModelServer } from '../testModelServer.ts'

const service = await startService()

const startProvider = () =>
  startModelServer((_, response) => {
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'Yes' }))
  })

test('a question for a model that is gone reaches no other provider', async () => {
  const [usual, atHome] = await Promise.all([startProvider(), startProvider()])
  const { user, connectionId } = await connect(service, 'ada@example.com', usual.baseURL)
  const home = { provider: 'custom', name: 'Home', key: 'secret', baseURL: atHome.baseURL }
  const { connections }: AiOverview = await call(user, 'aiKey.upsert', home)
  const id = connections.find((other) => other.id !== connectionId)?.id
  const model = { connectionId: id, modelKey: 'h', name: 'H', capabilities: { chat: true } }
  const overview: AiOverview = await call(user, 'aiKey.upsertModel', model)
  const modelId = overview.connections.find((other) => other.id === id)?.models[0]?.id

  expect((await ask(user, { modelId, messages: [question('A secret')] })).text).toBe('Yes')
  await call(user, 'aiKey.delete', { id })
  const { response, body } = await ask(user, { modelId, messages: [question('Another one')] })
  expect([response.status, JSON.parse(body).error]).toEqual([404, 'ai_model_not_found'])
  expect(usual.requests).toEqual([])
})
