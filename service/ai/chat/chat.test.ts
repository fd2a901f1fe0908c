import { randomUUID } from 'node:crypto'
import type { ServerResponse } from 'node:http'
import { setTimeout } from 'node:timers/promises'
import { expect, test, vi } from 'vitest'
import type { ChatRequest, ChatStreamEvent, MessagePart } from '../../../src/contracts/ai/chat.ts'
import type { AiOverview } from '../../../src/contracts/ai/models.ts'
import { FileTickets } from '../../publishing/fileTickets.ts'
import { readSecretKey } from '../../secretKey.ts'
import { startService, type Visitor } from '../../testService.ts'
import { chunk, refuse, startModelServer } from '../testModelServer.ts'
import { runningTurns } from './RunningTurns.ts'

const service = await startService({ hasDemoModel: true })

async function call(visitor: Visitor, procedure: string, json?: object) {
  const answer = await (json
    ? await visitor.post(`/trpc/${procedure}`, { json })
    : await visitor.fetch(`/trpc/${procedure}`)
  ).json()
  return answer.error ? answer.error.json.message : answer.result.data.json
}

const get = (visitor: Visitor, procedure: string, json: object) =>
  call(visitor, `${procedure}?input=${encodeURIComponent(JSON.stringify({ json }))}`)

let count = 0
const question = (text: string, ...parts: MessagePart[]) => ({
  id: `u-${++count}`,
  role: 'user' as const,
  parts: [{ type: 'text' as const, text }, ...parts],
})

async function ask(visitor: Visitor, request: ChatRequest) {
  const response = await visitor.post('/api/chat', request)
  const body = await response.text()
  const lines = body.split('\n').filter((line) => line.startsWith('data: {'))
  const events: ChatStreamEvent[] = lines.map((line) => JSON.parse(line.slice('data: '.length)))
  const text = events.map((event) => (event.type === 'text-delta' ? event.delta : '')).join('')
  return { response, body, events, text, conversationId: response.headers.get('x-conversation-id') ?? '' }
}

/** Connects a model of a server to the account of a new user. */
async function connect(
  email: string,
  baseURL: string,
  capabilities: object = { chat: true, tools: true, reasoning: true },
) {
  const user = await service.visitor().signUp(email)
  const { connections }: AiOverview = await call(user, 'aiKey.upsert', {
    provider: 'custom',
    key: 'secret',
    baseURL,
  })
  const connectionId = connections[0]?.id
  const model = { connectionId, modelKey: 'm', name: 'M', capabilities }
  const overview: AiOverview = await call(user, 'aiKey.upsertModel', model)
  expect(JSON.stringify(overview)).not.toContain('secret')
  const modelId = overview.connections[0]?.models[0]?.id
  return { user, modelId, connectionId }
}

test('a conversation keeps its questions, answers and notes, and is nobody else’s', async () => {
  const ada = await service.visitor().signUp('ada@example.com')
  const note = { type: 'data-references' as const, data: [{ id: 'n', title: 'Plan' }] }
  const first = question('/echo', note)
  const prompt = {
    id: 'refs-1',
    role: 'system' as const,
    parts: [{ type: 'text' as const, text: 'sow beans' }],
  }
  const answer = await ask(ada, { messages: [prompt, first] })
  expect(answer.text).toContain('sow beans')
  const { conversationId } = answer
  // The service still knows the note, though the client no longer sends it.
  const later = await ask(ada, { conversationId, messages: [first, question('/echo again')] })
  expect(later.text).toContain('sow beans')

  const stored = await get(ada, 'conversation.get', { id: conversationId })
  expect(stored.messages.map(({ role }: { role: string }) => role)).toEqual([
    'user',
    'assistant',
    'user',
    'assistant',
  ])
  const eve = await service.visitor().signUp('eve@example.com')
  expect(await get(eve, 'conversation.get', { id: conversationId })).toBe('This conversation does not exist.')
  expect((await ask(eve, { conversationId, messages: [question('mine?')] })).response.status).toBe(404)
})

test('an edited question takes the place of the old one, with its notes', async () => {
  const ada = await service.visitor().signUp('edit@example.com')
  const references = { type: 'data-references' as const, data: [{ id: 'n', title: 'Plan' }] }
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
  const { user, modelId } = await connect('refusal@example.com', server.baseURL, { chat: true })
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
  const { user, modelId } = await connect('lost@example.com', server.baseURL, { chat: true })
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

test('a model that calls tools without end is asked a few times, and its silence is kept from strict servers', async () => {
  const call = { index: 0, id: 'c', function: { name: 'find_notes', arguments: '{}' } }
  const server = await startModelServer(({ messages }, response) => {
    const isEmpty = messages.some(({ role, content }) => role === 'assistant' && !content)
    const isSecond = JSON.stringify(messages).includes('And now')
    if (isSecond && isEmpty) return refuse(response, 400, 'an empty answer')
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    response.end(isSecond ? chunk({ content: 'Fine' }) : chunk({ reasoning: 'Hm', tool_calls: [call] }))
  })
  const { user, modelId } = await connect('endless@example.com', server.baseURL)
  const { conversationId } = await ask(user, { modelId, messages: [question('Search')] })
  expect(server.requests.length).toBeLessThan(10)
  expect((await ask(user, { modelId, conversationId, messages: [question('And now?')] })).text).toBe('Fine')
})

test('a note is named after its first paragraph, however long that is', async () => {
  const ada = await service.visitor().signUp('title@example.com')
  const note = { type: 'data-references' as const, data: [{ id: 'n', title: 'long '.repeat(1000) }] }
  const { conversationId } = await ask(ada, { messages: [question('/echo', note)] })
  const { messages } = await get(ada, 'conversation.get', { id: conversationId })
  expect(messages[0].parts[1].data[0].title).toHaveLength(200)
})

test('a picture reaches the model that can see, and no list of files', async () => {
  const ada = await service.visitor().signUp('picture@example.com')
  const url = `data:image/png;base64,${Buffer.from('pixels').toString('base64')}`
  const picture = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url }
  const { text, conversationId } = await ask(ada, { messages: [question('/echo', picture)] })
  expect(text).toContain('[a picture]')
  const { messages } = await get(ada, 'conversation.get', { id: conversationId })
  expect(await (await ada.fetch(messages[0].parts[1].url)).text()).toBe('pixels')
  expect((await get(ada, 'attachment.list', {})).items).toEqual([])
})

test('a model gets the newest pictures, each once, and reads which were too large', async () => {
  const server = await startModelServer((_, response) =>
    response
      .writeHead(200, { 'content-type': 'text/event-stream' })
      .end(`${chunk({ content: 'I see' })}data: [DONE]\n\n`),
  )
  const { user, modelId } = await connect('album@example.com', server.baseURL, { chat: true, vision: true })
  const upload = async (megabytes: number) => {
    const form = new FormData()
    form.set('file', new File([new Uint8Array(megabytes * 1_000_000)], 'a.png', { type: 'image/png' }))
    return (await (await user.fetch('/api/file/upload', { method: 'POST', body: form })).json()).filePath
  }
  const files = await Promise.all([19, 18, 17, 21].map(upload))
  const [old, first, second, huge] = files.map((url) => ({
    ...{ type: 'file' as const, mediaType: 'image/png', filename: 'a.png' },
    url,
  }))
  if (!old || !first || !second || !huge) throw new Error('a picture is missing')
  const { conversationId } = await ask(user, { modelId, messages: [question('Before', old)] })
  const now = question('Now', ...Array(20).fill(first), second, huge)
  await ask(user, { modelId, conversationId, messages: [now] })
  const missing = '[A picture is missing here: it was too large for you to see.]'
  const picture = {
    type: 'image_url',
    image_url: { url: expect.stringMatching(/^data:image.png;base64,AAAA/) },
  }
  expect(server.requests.at(-1)?.messages.filter(({ role }) => role === 'user')).toEqual([
    { role: 'user', content: `Before\n\n${missing}` },
    { role: 'user', content: [{ type: 'text', text: `Now\n\n${missing}` }, picture, picture] },
  ])
})

test('a model that sees describes each picture once to one that does not', async () => {
  const server = await startModelServer(({ model }, response) =>
    response
      .writeHead(200, { 'content-type': 'text/event-stream' })
      .end(`${chunk({ content: model === 'seer' ? 'A ferry at night' : 'I see' })}data: [DONE]\n\n`),
  )
  const { user, modelId, connectionId } = await connect('blind@example.com', server.baseURL, { chat: true })
  const seer = { connectionId, modelKey: 'seer', name: 'Seer', capabilities: { vision: true } }
  await call(user, 'aiKey.setDiscoveredModel', { ...seer, feature: 'vision' })
  const url = `data:image/png;base64,${Buffer.from('pixels').toString('base64')}`
  const picture = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url }
  const { conversationId } = await ask(user, { modelId, messages: [question('What is it?', picture)] })
  await ask(user, { conversationId, modelId, messages: [question('And now?')] })
  expect(server.requests.filter(({ model }) => model === 'seer')).toHaveLength(1)
  const read = server.requests
    .filter(({ model }) => model === 'm')
    .map(({ messages }) => messages[1]?.content)
  expect(read).toEqual([
    expect.stringContaining('A ferry at night'),
    expect.stringContaining('A ferry at night'),
  ])
})

test('a shared conversation shows what it held then, with its pictures, until the link is withdrawn', async () => {
  const ada = await service.visitor().signUp('share@example.com')
  const url = `data:image/png;base64,${Buffer.from('pixels').toString('base64')}`
  const picture = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url }
  const { conversationId: id } = await ask(ada, { messages: [question('look', picture)] })
  const { shareToken: shareId } = await call(ada, 'conversation.setShare', { id, shared: true })
  await ask(ada, { conversationId: id, messages: [question('my secret')] })

  const reader = service.visitor()
  const { messages, account } = await get(reader, 'conversation.publicDetail', { shareId })
  expect(account.name).toBe('share@example.com')
  expect(messages).toHaveLength(2)
  const address = messages[0].parts[1].url
  expect(await (await reader.fetch(address)).text()).toBe('pixels')
  await call(ada, 'conversation.setShare', { id, shared: false })
  expect((await reader.fetch(address)).status).toBe(401)
})

test('a question that names the file of somebody else opens it for nobody', async () => {
  const ada = await service.visitor().signUp('diary@example.com')
  const form = new FormData()
  form.set('file', new File(['diary'], 'diary.txt'))
  const { filePath: url } = await (await ada.fetch('/api/file/upload', { method: 'POST', body: form })).json()
  const eve = await service.visitor().signUp('reader@example.com')
  const stolen = { type: 'file' as const, mediaType: 'text/plain', filename: 'diary.txt', url }
  const { conversationId: id } = await ask(eve, { messages: [question('look', stolen)] })
  const { shareToken: shareId } = await call(eve, 'conversation.setShare', { id, shared: true })
  const { messages } = await get(service.visitor(), 'conversation.publicDetail', { shareId })
  expect(messages[0].parts[1].url).toBe(url)

  // Links were signed for such files before, and must end too.
  const ticket = new FileTickets(readSecretKey(service.dataFolder)).pathWithTicket(url, shareId, false)
  expect((await service.visitor().fetch(ticket)).status).toBe(401)
})

test('a model reads notes by its tools, and draws', async () => {
  const ada = await service.visitor().signUp('tools@example.com')
  await call(ada, 'note.create', { content: 'The ferry leaves at nine', type: 'QUENZ' })
  const found = await ask(ada, { modelId: 'demo', messages: [question('/notes ferry')] })
  expect(found.text).toContain('leaves at nine')
  const drawn = await ask(ada, { modelId: 'demo', messages: [question('/draw a ferry')] })
  const output = drawn.events.find(({ type }) => type === 'tool-output-available')
  expect(output).toMatchObject({ output: { kind: 'generated-image', mediaType: 'image/png' } })
})

test('a strict server gets what it can take: turns, no unknown members, half of a long conversation', async () => {
  const server = await startModelServer(({ messages, tools, reasoning_effort }, response) => {
    if (reasoning_effort) return refuse(response, 400, 'unknown field reasoning_effort')
    if (tools) return refuse(response, 422, 'no tools here')
    const roles = messages.map(({ role }) => role)
    const isInTurn = roles.every(
      (role, index) => role === ['user', 'assistant'][(index + 1) % 2] || index === 0,
    )
    if (roles[0] !== 'system' || !isInTurn) return refuse(response, 400, `not in turn: ${roles}`)
    if (messages.length > 4) return refuse(response, 400, 'too many tokens')
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    for (const byte of Buffer.from(
      `${chunk({ content: '<think>hm' })}${chunk({ content: ' ü</think>Grüße' })}`,
    )) {
      response.write(Buffer.from([byte]))
    }
    response.end('data: [DONE]\n\n')
  })
  const { user, modelId } = await connect('strict@example.com', server.baseURL)
  const messages: ReturnType<typeof question>[] = []
  let conversationId: string | undefined
  for (const text of ['one', 'two', 'three', 'four']) {
    messages.push(question(text))
    const answer = await ask(user, { conversationId, modelId, messages, enableThinking: true })
    expect(answer.text).toBe('Grüße')
    expect(answer.events).toContainEqual({ type: 'data-reasoning', data: 'hm ü' })
    conversationId = answer.conversationId
  }
  expect(server.requests.at(-1)?.messages.at(-1)?.content).toBe('four')
})

test.each([
  [401, 403, 'ai_provider_forbidden'],
  [429, 429, 'ai_quota_exceeded'],
  [503, 502, 'ai_provider_failed'],
])('a refusal with %i keeps its meaning', async (status, expected, error) => {
  const server = await startModelServer((_, response) => refuse(response, status, 'in its own words'))
  const { user, modelId } = await connect(`refused${status}@example.com`, server.baseURL)
  const { response, body } = await ask(user, { modelId, messages: [question('hello')] })
  expect(response.status).toBe(expected)
  expect(JSON.parse(body)).toEqual({ error, message: 'in its own words' })
})

test('a tool is not run without its arguments, and a refusal after it keeps its meaning', async () => {
  const search = { index: 0, id: 'c', function: { name: 'find_notes', arguments: '{"query": "bo' } }
  const server = await startModelServer(({ messages }, response) => {
    if (messages.at(-1)?.role === 'tool')
      return response.writeHead(429).end('[{"error":{"message":"Later"}}]')
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ tool_calls: [search] }))
  })
  const { user, modelId } = await connect('tool429@example.com', server.baseURL)
  const { events } = await ask(user, { modelId, messages: [question('hello')] })
  expect(events.at(-1)).toEqual({ type: 'error', errorText: 'Later', status: 429 })
  const [asked, told] = server.requests.at(-1)?.messages.slice(-2) ?? []
  expect(asked).toMatchObject({ tool_calls: [{ function: { arguments: '{}' } }] })
  expect(told?.content).toContain('no valid JSON')
})

test('a request that a browser repeats is answered once, and a question that is asked again in a second window twice', async () => {
  const held: ServerResponse[] = []
  const server = await startModelServer((_, response) => held.push(response))
  const { user, modelId } = await connect('twice@example.com', server.baseURL)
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
  const { user, modelId } = await connect('connections@example.com', server.baseURL)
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
  const { user, modelId } = await connect('slow@example.com', server.baseURL)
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
})

test('a service that stops keeps what an answer had said until then', async () => {
  const server = await startModelServer(async (_, response) => {
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    response.write(chunk({ content: 'half a sent' }))
  })
  const { user, modelId } = await connect('restart@example.com', server.baseURL)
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

test('nobody changes, reads or uses what belongs to another account', async () => {
  const ada = await service.visitor().signUp('owner@example.com')
  const eve = await service.visitor().signUp('thief@example.com')
  const url = `data:image/png;base64,${Buffer.from('pixels').toString('base64')}`
  const picture = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url }
  const { conversationId: id } = await ask(ada, { messages: [question('look', picture)] })
  const form = { name: 'Mine', description: '', icon: 'sparkles', prompt: 'my secret prompt' }
  const tool = await call(ada, 'aiRecipe.create', form)
  const before = await get(ada, 'conversation.get', { id })

  const refused = 'This conversation does not exist.'
  for (const [procedure, input] of Object.entries({
    'conversation.rename': { id, title: 'Eve' },
    'conversation.setPinned': { id, pinned: true },
    'conversation.setShare': { id, shared: true },
    'conversation.moveToGroup': { ids: [id], groupId: null },
    'conversation.followups': { id },
    'conversation.persistPartial': { id, cloudTurnId: before.messages[1].id.slice(2), content: 'Eve' },
  })) {
    expect(await call(eve, procedure, input), procedure).toBe(refused)
  }
  await call(eve, 'conversation.delete', { id })
  await call(eve, 'conversation.reorder', { ids: [id] })
  const questionId = before.messages[0].id
  await call(eve, 'conversation.replaceQuestions', { questionId, replaces: [questionId] })
  await call(eve, 'aiRecipe.delete', { id: tool.id })
  expect(await get(ada, 'conversation.get', { id })).toEqual(before)
  expect((await call(ada, 'aiRecipe.catalog')).custom).toHaveLength(1)

  const stolenTool = { source: 'custom' as const, id: tool.id }
  expect((await ask(eve, { messages: [question('/echo')], aiTool: stolenTool })).response.status).toBe(404)
  const stolenPicture = { ...picture, url: before.messages[0].parts[1].url }
  expect((await ask(eve, { messages: [question('/echo', stolenPicture)] })).text).not.toContain('[a picture]')
  expect((await eve.fetch(stolenPicture.url)).status).toBeGreaterThan(400)
})
