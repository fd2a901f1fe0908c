import type { ServerResponse } from 'node:http'
import { expect, test, vi } from 'vitest'
import type { MessagePart } from '../../../src/contracts/ai/chat.ts'
import { startService } from '../../testService.ts'
import { chunk, refuse, startModelServer } from '../testModelServer.ts'
import { ask, call, connect, get, question } from './testChat.ts'

const service = await startService({ hasDemoModel: true })

test('an edited question takes the place of the old one, with its notes', async () => {
  const ada = await service.visitor().signUp('edit@example.com')
  const { id } = await call(ada, 'note.create', { content: 'sow beans', type: 'QUENZ' })
  const references = { type: 'data-references' as const, data: [{ id, title: 'Plan' }] }
  const old = question('old words', references)
  const notes = {
    id: 'refs-2',
    role: 'system' as const,
    parts: [{ type: 'text' as const, text: 'sow beans' }],
  }
  const { conversationId } = await ask(ada, { messages: [notes, old] })
  const edited = question('/echo new words', references)
  const { text } = await ask(ada, { conversationId, messages: [edited], replaces: [old.id] })
  expect(text).toContain('sow beans')
  expect(text).not.toContain('old words')
})

test('an edited first question names its conversation anew, unless its owner has named it', async () => {
  const ada = await service.visitor().signUp('title@example.com')
  const old = question('old words')
  const { conversationId } = await ask(ada, { messages: [old] })
  const edited = question('new words')
  await ask(ada, { conversationId, messages: [edited], replaces: [old.id] })
  const title = async () => (await get(ada, 'conversation.get', { id: conversationId })).title
  expect(await title()).toBe('new words')
  await call(ada, 'conversation.rename', { id: conversationId, title: 'Beans' })
  await ask(ada, { conversationId, messages: [question('last words')], replaces: [edited.id] })
  expect(await title()).toBe('Beans')
})

test('an edited question that its provider refuses leaves the conversation as it was', async () => {
  const server = await startModelServer(({ messages }, response) => {
    const text = JSON.stringify(messages)
    if (text.includes('refused')) return refuse(response, 402, 'No credit')
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    if (text.includes('silent')) return response.end('<h1>Welcome</h1>')
    response.end(
      chunk(text.includes('blank') ? { reasoning: '\n' } : { content: `I read ${messages.length}` }),
    )
  })
  const { user, modelId } = await connect(service, 'refusal@example.com', server.baseURL, { chat: true })
  const old = question('old words')
  const { conversationId } = await ask(user, { modelId, messages: [old] })
  const read = async () => (await get(user, 'conversation.get', { id: conversationId })).messages
  const before = await read()
  for (const words of ['refused', 'silent', 'blank']) {
    await ask(user, { modelId, conversationId, messages: [question(words)], replaces: [old.id] })
    expect(await read()).toEqual(before)
  }
  const edited = question('new words')
  await ask(user, { modelId, conversationId, messages: [edited], replaces: [old.id] })
  expect((await read()).map(({ parts }: { parts: MessagePart[] }) => parts)).toEqual([
    edited.parts,
    [{ type: 'text', text: 'I read 2' }],
  ])
})

test('an edit whose connection was lost has an answer that shows, or replaces nothing', async () => {
  const held: ServerResponse[] = []
  const server = await startModelServer(({ messages }, response) => {
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    if (JSON.stringify(messages.at(-1)).includes('edited')) held.push(response)
    else response.end(chunk({ content: 'Yes' }))
  })
  const { user, modelId } = await connect(service, 'lost@example.com', server.baseURL, { chat: true })
  const old = question('old')
  const { conversationId } = await ask(user, { modelId, messages: [old] })
  const texts = async () => {
    const { messages } = await get(user, 'conversation.get', { id: conversationId })
    return messages.map(({ parts }: { parts: { text: string }[] }) => parts[0]?.text)
  }
  const edit = async () => {
    const edited = question('edited')
    const answer = ask(user, { modelId, conversationId, messages: [edited], replaces: [old.id] })
    await vi.waitFor(() => expect(held).toHaveLength(1))
    return { edited, answer, response: held.pop() }
  }
  const first = await edit()
  const ended = expect(first.answer).rejects.toThrow()
  await call(user, 'conversation.settleEdit', { questionId: first.edited.id })
  first.response?.end(chunk({ content: 'Late' }))
  await ended
  await ask(user, { modelId, conversationId, messages: [question('next')], replaces: [first.edited.id] })
  expect(await texts()).toEqual(['old', 'Yes', 'next', 'Yes'])

  const second = await edit()
  second.response?.write(chunk({ content: 'Once' }))
  await vi.waitFor(async () => expect(await texts()).not.toContain('old'))
  await call(user, 'conversation.settleEdit', { questionId: second.edited.id })
  expect(await texts()).toEqual(['next', 'Yes', 'edited', 'Once'])
  second.response?.end()
  await second.answer
})
