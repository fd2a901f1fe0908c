import { randomUUID } from 'node:crypto'
import type { ServerResponse } from 'node:http'
import { setTimeout } from 'node:timers/promises'
import { expect, test, vi } from 'vitest'
import { openDatabase } from '../../database/openDatabase.ts'
import { startService } from '../../testService.ts'
import { chunk, startModelServer } from '../testModelServer.ts'
import { runningTurns } from './RunningTurns.ts'
import { ask, call, connect, get, question } from './testChat.ts'

const service = await startService({ hasDemoModel: true })

test('a request that a browser repeats is answered once, and a question that is asked again in a second window twice', async () => {
  const held: ServerResponse[] = []
  const server = await startModelServer((_, response) => held.push(response))
  const { user, modelId } = await connect(service, 'twice@example.com', server.baseURL)
  const request = { modelId, messages: [question('Why?')] }
  const send = (turnId: string) => ask(user, { ...request, turnId })
  const turnId = randomUUID()
  const broken = expect(send(turnId)).rejects.toThrow()
  await vi.waitFor(() => expect(held).toHaveLength(1))
  const repeated = send(turnId)
  await broken
  await vi.waitFor(() => expect(held).toHaveLength(2))
  const again = send(randomUUID())
  await vi.waitFor(() => expect(held).toHaveLength(3))
  for (const response of held) {
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'Because' }))
  }
  expect([(await repeated).text, (await again).text]).toEqual(['Because', 'Because'])
  const { messages } = await get(user, 'conversation.get', { id: (await again).conversationId })
  expect(messages).toHaveLength(3)
})

test('the answers that a browser waits for leave some of its connections free', async () => {
  const server = await startModelServer(({ messages }, response) => {
    if (messages.at(-1)?.content === 'from elsewhere')
      response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'Yes' }))
  })
  const { user, modelId } = await connect(service, 'connections@example.com', server.baseURL)
  const few = { modelId, hasFewConnections: true as const }
  const running = ['a', 'b', 'c', 'd'].map((text) => ask(user, { ...few, messages: [question(text)] }))
  await vi.waitFor(() => expect(server.requests).toHaveLength(4))
  const refused = await user.post('/api/chat', { ...few, messages: [question('e')] })
  expect(await refused.json()).toMatchObject({ error: 'too_many_answers' })
  expect((await ask(user, { modelId, messages: [question('from elsewhere')] })).text).toBe('Yes')
  await runningTurns.stopAll()
  await Promise.allSettled(running)
})

test('a model that loads for long is waited for, and what it said before it broke is kept', async () => {
  const server = await startModelServer(async (_, response) => {
    await setTimeout(5500)
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    response.write(chunk({ content: 'half a sent' }))
    await setTimeout(100)
    response.destroy()
  })
  const { user, modelId } = await connect(service, 'slow@example.com', server.baseURL)
  const { response, body, events, text, conversationId } = await ask(user, {
    modelId,
    messages: [question('hello')],
  })
  expect(response.status).toBe(200)
  expect(body).toMatch(/^:/)
  expect(text).toBe('half a sent')
  expect(events.at(-1)?.type).toBe('error')
  const { messages, lastAnswer } = await get(user, 'conversation.get', { id: conversationId })
  expect(messages[1].parts).toEqual([{ type: 'text', text: 'half a sent' }])
  expect(lastAnswer).toBe('cutOff')
})

test('an answer that has begun goes on without its reader, unless it is stopped or its conversation deleted', async () => {
  const held: ServerResponse[] = []
  const server = await startModelServer((_, response) => {
    response.writeHead(200, { 'content-type': 'text/event-stream' }).write(chunk({ content: 'Once ' }))
    held.push(response)
  })
  const { user, modelId } = await connect(service, 'away@example.com', server.baseURL)
  const askAndLeave = async () => {
    const controller = new AbortController()
    const headers = { 'content-type': 'application/json' }
    const body = JSON.stringify({ modelId, messages: [question('Tell me a story')] })
    const response = await user.fetch('/api/chat', {
      method: 'POST',
      headers,
      body,
      signal: controller.signal,
    })
    controller.abort()
    return response.headers.get('x-conversation-id') ?? ''
  }
  const id = await askAndLeave()
  await setTimeout(100)
  held.pop()?.end(chunk({ content: 'upon a time' }))
  const read = () => get(user, 'conversation.get', { id })
  await vi.waitFor(async () => expect((await read()).lastAnswer).toBeNull())
  expect((await read()).messages[1].parts).toEqual([{ type: 'text', text: 'Once upon a time' }])

  const { runningTurnId } = await get(user, 'conversation.get', { id: await askAndLeave() })
  const stranger = await service.visitor().signUp('stranger@example.com')
  // Without the name of the conversation, as where the head of the answer was still on its way.
  const stop = { id: '', cloudTurnId: runningTurnId, content: '' }
  await call(stranger, 'conversation.persistPartial', stop)
  expect(held[0]?.closed).toBe(false)
  await call(user, 'conversation.persistPartial', stop)
  await vi.waitFor(() => expect(held[0]?.closed).toBe(true))
  held.pop()

  await call(user, 'conversation.delete', { id: await askAndLeave() })
  await vi.waitFor(() => expect(held[0]?.closed).toBe(true), { timeout: 10_000 })
  held.pop()

  // Deleted before its answer could be stopped.
  const early = await askAndLeave()
  const database = openDatabase(service.dataFolder)
  await database.updateTable('conversation').set({ deletedAt: Date.now() }).where('id', '=', early).execute()
  await database.destroy()
  await vi.waitFor(() => expect(held[0]?.closed).toBe(true), { timeout: 10_000 })
})

test('who reloads the page before the first word finds the answer', async () => {
  const held: ServerResponse[] = []
  const server = await startModelServer((_, response) => held.push(response))
  const { user, modelId } = await connect(service, 'reload@example.com', server.baseURL)
  const controller = new AbortController()
  const asked = user.fetch('/api/chat', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ modelId, messages: [question('Why?')] }),
    signal: controller.signal,
  })
  await vi.waitFor(() => expect(held).toHaveLength(1))
  controller.abort()
  await expect(asked).rejects.toThrow()
  await setTimeout(100)
  const [{ id }] = await call(user, 'conversation.list')
  const read = () => get(user, 'conversation.get', { id })
  expect((await read()).lastAnswer).toBe('running')
  held[0]?.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'Because' }))
  await vi.waitFor(async () => expect((await read()).lastAnswer).toBeNull())
  expect((await read()).messages[1].parts).toEqual([{ type: 'text', text: 'Because' }])
})

test('an answer is running until its end, though a later question has been answered', async () => {
  const held: ServerResponse[] = []
  const server = await startModelServer(({ messages }, response) => {
    response.writeHead(200, { 'content-type': 'text/event-stream' }).write(chunk({ content: 'Once' }))
    if (messages.at(-1)?.content === 'Tell me a story') held.push(response)
    else response.end()
  })
  const { user, modelId } = await connect(service, 'later@example.com', server.baseURL)
  const story = question('Tell me a story')
  const told = ask(user, { modelId, messages: [story] })
  await vi.waitFor(() => expect(held).toHaveLength(1))
  const { conversationId: id } = await ask(user, { modelId, messages: [story, question('How often?')] })
  const read = () => get(user, 'conversation.get', { id })
  expect((await read()).lastAnswer).toBe('running')
  held[0]?.end()
  await told
  await vi.waitFor(async () => expect((await read()).lastAnswer).toBeNull())
})

test('a stopped answer stays as the user saw it', async () => {
  const ada = await service.visitor().signUp('stop@example.com')
  const controller = new AbortController()
  const headers = { 'content-type': 'application/json' }
  const body = JSON.stringify({ messages: [question('/long 50')] })
  const response = await ada.fetch('/api/chat', { method: 'POST', headers, body, signal: controller.signal })
  const id = response.headers.get('x-conversation-id') ?? ''
  const cloudTurnId = response.headers.get('x-cloud-turn-id') ?? ''
  await response.body?.getReader().read()
  controller.abort()
  await call(ada, 'conversation.persistPartial', { id, cloudTurnId, content: '## Sec' })
  const { messages, lastAnswer } = await get(ada, 'conversation.get', { id })
  expect(messages[1].parts).toEqual([{ type: 'text', text: '## Sec' }])
  expect(lastAnswer).toBeNull()

  // The page had shown nothing yet.
  await call(ada, 'conversation.persistPartial', { id, cloudTurnId, content: '' })
  expect((await get(ada, 'conversation.get', { id })).messages).toHaveLength(1)
})

test('a service that stops keeps what an answer had said until then', async () => {
  const server = await startModelServer(async (_, response) => {
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    response.write(chunk({ content: 'half a sent' }))
  })
  const { user, modelId } = await connect(service, 'restart@example.com', server.baseURL)
  const body = JSON.stringify({ modelId, messages: [question('hello')] })
  const headers = { 'content-type': 'application/json' }
  const response = await user.fetch('/api/chat', { method: 'POST', headers, body })
  const reader = response.body?.getReader()
  await reader?.read()
  const id = response.headers.get('x-conversation-id') ?? ''
  expect((await get(user, 'conversation.get', { id })).lastAnswer).toBe('running')
  await service.restart()
  await expect(reader?.read(), 'half an answer is no whole one').rejects.toThrow()
  const { messages, lastAnswer } = await get(user, 'conversation.get', { id })
  expect(messages[1]?.parts).toEqual([{ type: 'text', text: 'half a sent' }])
  expect(lastAnswer).toBe('cutOff')
})

test('a first question that was stopped before its head arrived goes on in its conversation', async () => {
  const ada = await service.visitor().signUp('early@example.com')
  const first = question('/wait 3')
  const controller = new AbortController()
  const request = {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    signal: controller.signal,
  }
  const asked = ada.fetch('/api/chat', { ...request, body: JSON.stringify({ messages: [first] }) })
  await expect.poll(() => call(ada, 'conversation.list')).toHaveLength(1)
  controller.abort()
  await expect(asked).rejects.toThrow()
  await ask(ada, { messages: [first, question('and now?')] })
  expect(await call(ada, 'conversation.list')).toHaveLength(1)
})
