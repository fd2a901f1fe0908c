import { expect, test } from 'vitest'
import type { AiOverview } from '../../../src/contracts/ai/models.ts'
import { startService } from '../../testService.ts'
import { ask, call, connect, question } from '../chat/testChat.ts'
import { chunk, startModelServer } from '../testModelServer.ts'

const service = await startService()

const startProvider = () =>
  startModelServer((_, response) => {
    response
      .writeHead(200, { 'content-type': 'text/event-stream' })
      .end(chunk({ content: '1. 3D printers?' }))
  })

test('what is for one provider stays there: another one gets neither follow-ups, nor questions, nor notes', async () => {
  const [usual, atHome] = await Promise.all([startProvider(), startProvider()])
  const { user, connectionId } = await connect(service, 'ada@example.com', usual.baseURL)
  const home = { provider: 'custom', name: 'Home', key: 'secret', baseURL: atHome.baseURL }
  const { connections }: AiOverview = await call(user, 'aiKey.upsert', home)
  const id = connections.find((other) => other.id !== connectionId)?.id
  const model = { connectionId: id, modelKey: 'h', name: 'H', capabilities: { chat: true } }
  const overview: AiOverview = await call(user, 'aiKey.upsertModel', model)
  const modelId = overview.connections.find((other) => other.id === id)?.models[0]?.id

  const { conversationId } = await ask(user, { modelId, messages: [question('A secret')] })
  expect(await call(user, 'conversation.followups', { id: conversationId, modelId })).toEqual([
    '3D printers?',
  ])
  const suggest = () => call(user, 'ai.autoTag', { content: 'A secret', modelId })
  await suggest()
  expect(atHome.requests).toHaveLength(3)

  // Apps name no model.
  await call(user, 'aiKey.setBinding', { feature: 'chat', modelId })
  await call(user, 'aiKey.update', { id, enabled: false })
  expect((await ask(user, { messages: [question('A note')] })).response.status).toBe(503)
  const hasModel = async () =>
    (await (await user.fetch('/trpc/config.get')).json()).result.data.json.mainModelId
  expect(await hasModel(), 'the assistant goes on with another one').toBe(1)

  await call(user, 'aiKey.delete', { id })
  expect(await hasModel()).toBe(1)
  const { response, body } = await ask(user, { modelId, messages: [question('Another one')] })
  expect([response.status, JSON.parse(body).error]).toEqual([404, 'ai_model_not_found'])
  expect(await call(user, 'conversation.followups', { id: conversationId, modelId })).toEqual([])
  expect(await suggest()).toContain('no longer available')
  expect(usual.requests).toEqual([])
})

test('follow-ups are about the question too, also after it was asked again', async () => {
  const provider = await startProvider()
  const { user, modelId } = await connect(service, 'again@example.com', provider.baseURL)
  const asked = question('Which ferry?')
  const { conversationId } = await ask(user, { modelId, messages: [asked] })
  await ask(user, { modelId, conversationId, messages: [asked] })
  await call(user, 'conversation.followups', { id: conversationId, modelId })
  expect(provider.requests.at(-1)?.messages.at(-1)?.content).toContain('Which ferry?')
})

test('a model that sees no pictures is told of them, and can say so', async () => {
  const provider = await startProvider()
  const { user, modelId } = await connect(service, 'blind@example.com', provider.baseURL)
  const url = `data:image/png;base64,${Buffer.from('pixels').toString('base64')}`
  const picture = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url }
  await ask(user, { modelId, messages: [question('What is it?', picture)] })
  expect(provider.requests[0]?.messages.at(-1)?.content).toContain('A picture is missing here')
})

test('conversations that are switched off reach no model', async () => {
  const provider = await startProvider()
  const { user, modelId } = await connect(service, 'off@example.com', provider.baseURL)
  await call(user, 'aiKey.setBinding', { feature: 'chat', modelId: null })
  expect(await (await user.fetch('/api/chat/models')).json()).toMatchObject({ models: [] })
  for (const chosen of [undefined, modelId]) {
    const { response } = await ask(user, { modelId: chosen, messages: [question('Hello')] })
    expect(response.status).toBe(503)
  }
  expect(provider.requests).toEqual([])
})
