import { expect, test, vi } from 'vitest'
import { fromStoredMessage } from '../../../src/stores/ai/storedMessage.ts'
import { startService } from '../../testService.ts'
import { chunk, refuse, startModelServer } from '../testModelServer.ts'
import { ask, call, connect, get, question } from './testChat.ts'

const service = await startService({ hasDemoModel: true })

test('a conversation keeps its questions, answers and notes, and is nobody else’s', async () => {
  const ada = await service.visitor().signUp('ada@example.com')
  const { id } = await call(ada, 'note.create', { content: 'sow beans', type: 'QUENZ' })
  const note = { type: 'data-references' as const, data: [{ id, title: 'Plan' }] }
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

test('a note that was deleted for good is sent to no model again', async () => {
  const server = await startModelServer((_, response) =>
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'Hi' })),
  )
  const { user, modelId } = await connect(service, 'gone@example.com', server.baseURL)
  const { id } = await call(user, 'note.create', { content: 'sow beans', type: 'QUENZ' })
  const note = { type: 'data-references' as const, data: [{ id, title: 'Plan' }] }
  const text = { type: 'text' as const, text: 'sow beans' }
  const prompt = { id: 'refs-3', role: 'system' as const, parts: [text] }
  const { conversationId } = await ask(user, { modelId, messages: [prompt, question('When?', note)] })
  const isSent = async () => {
    await ask(user, { modelId, conversationId, messages: [question('And now?')] })
    return JSON.stringify(server.requests.at(-1)?.messages).includes('sow beans')
  }
  await call(user, 'note.trash', { id })
  expect(await isSent()).toBe(true)
  await call(user, 'note.purge', { id })
  expect(await isSent()).toBe(false)
})

test('a page that comes back gets the messages of a conversation only if it has changed', async () => {
  const ada = await service.visitor().signUp('back@example.com')
  const { conversationId: id } = await ask(ada, { messages: [question('Hello')] })
  const { version, messages } = await get(ada, 'conversation.get', { id })
  expect(messages).toHaveLength(2)
  expect(await get(ada, 'conversation.get', { id, known: version })).toMatchObject({ version, messages: [] })
  await ask(ada, { conversationId: id, messages: [question('And now?')] })
  expect((await get(ada, 'conversation.get', { id, known: version })).messages).toHaveLength(4)
})

test('a question keeps its tool when it is asked again or in other words, and the next one has none', async () => {
  const ada = await service.visitor().signUp('again@example.com')
  const instructions = 'Begin with one sentence that says it all'
  const [first, edited, next] = [question('/echo'), question('/echo more'), question('/echo')]
  const aiTool = { source: 'builtin' as const, id: 'summarize' }
  const { text, conversationId } = await ask(ada, { messages: [first], aiTool })
  expect(text).toContain(instructions)
  expect((await ask(ada, { conversationId, messages: [first] })).text).toContain(instructions)
  const corrected = await ask(ada, { conversationId, messages: [edited], replaces: [first.id] })
  expect(corrected.text).toContain(instructions)
  expect((await ask(ada, { conversationId, messages: [edited] })).text).toContain(instructions)
  const { text: later } = await ask(ada, { conversationId, messages: [edited, next] })
  expect(later.split('user:')[0]).not.toContain(instructions)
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
  const { user, modelId } = await connect(service, 'endless@example.com', server.baseURL)
  const { conversationId } = await ask(user, { modelId, messages: [question('Search')] })
  expect(server.requests.length).toBeLessThan(10)
  expect((await ask(user, { modelId, conversationId, messages: [question('And now?')] })).text).toBe('Fine')
})

test.each([
  ['refuses results without their tools', 'tools'],
  ['knows no "tool_choice"', 'tool_choice'],
])('a model whose provider %s answers after many searches, also if they were too long', async (_, member) => {
  const call = { index: 0, id: 'c', function: { name: 'find_notes', arguments: '{}' } }
  const server = await startModelServer((request, response) => {
    const { messages, tools, tool_choice } = request
    const hasFound = messages.at(-1)?.role === 'tool'
    const isRefused = member === 'tools' ? hasFound && !tools : tool_choice
    if (isRefused) return refuse(response, 400, 'bad request')
    const said = JSON.stringify(messages)
    const isLast = hasFound && (!tools || tool_choice === 'none')
    if (isLast && said.includes('Hello')) return refuse(response, 413, 'too long')
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    const isAnswer = isLast || !said.includes('Search')
    response.end(chunk(isAnswer ? { content: 'Found' } : { tool_calls: [call] }))
  })
  const { user, modelId } = await connect(service, `${member}.searcher@example.com`, server.baseURL)
  const { conversationId } = await ask(user, { modelId, messages: [question('Hello')] })
  expect((await ask(user, { modelId, conversationId, messages: [question('Search')] })).text).toBe('Found')
})

test('the assistant knows the day where its user is', async () => {
  const ada = await service.visitor().signUp('today@example.com')
  const { text } = await ask(ada, { messages: [question('/echo')], today: 'Fri Jan 01 2027, Asia/Tokyo' })
  expect(text).toContain('Fri Jan 01 2027, Asia/Tokyo')
})

test('a note is named after its first paragraph, however long that is', async () => {
  const ada = await service.visitor().signUp('title@example.com')
  const note = { type: 'data-references' as const, data: [{ id: 'n', title: 'long '.repeat(1000) }] }
  const { conversationId } = await ask(ada, { messages: [question('/echo', note)] })
  const { messages } = await get(ada, 'conversation.get', { id: conversationId })
  expect(messages[0].parts[1].data[0].title).toHaveLength(200)
})

test('a model reads notes by its tools, and draws', async () => {
  const ada = await service.visitor().signUp('tools@example.com')
  const content = `# Islands\n\n${'We packed all day. '.repeat(50)}The ferry leaves at nine.`
  const { id } = await call(ada, 'note.create', { content, type: 'QUENZ' })
  const createdAt = '2019-05-04T08:00:00.000Z'
  await call(ada, 'note.update', { id, baseVersion: 1, createdAt })
  const found = await ask(ada, { modelId: 'demo', messages: [question('/notes the ferry')] })
  const [note] = found.events.flatMap((event) =>
    event.type === 'tool-output-available' ? Object(event.output).notes : [],
  )
  expect(note).toMatchObject({
    title: 'Islands',
    createdAt,
    content: expect.stringContaining('ferry leaves'),
  })
  const drawn = await ask(ada, { modelId: 'demo', messages: [question('/draw a ferry')] })
  const output = drawn.events.find(({ type }) => type === 'tool-output-available')
  expect(output).toMatchObject({ output: { kind: 'generated-image', mediaType: 'image/png' } })
})

test('each picture that a model draws is in its answer', async () => {
  const names = ['a ferry', 'a harbour']
  const server = await startModelServer(({ messages }, response) => {
    const draw = names.map((prompt, index) => ({
      ...{ index, id: `call-${index}` },
      function: { name: 'image_generate', arguments: JSON.stringify({ prompt }) },
    }))
    const delta = messages.at(-1)?.role === 'tool' ? { content: 'Both' } : { tool_calls: draw }
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk(delta))
  })
  const { user, modelId } = await connect(service, 'painter@example.com', server.baseURL)
  const { conversationId: id } = await ask(user, { modelId, messages: [question('Draw')] })
  const { messages } = await get(user, 'conversation.get', { id })
  expect(fromStoredMessage(messages[1]).metadata.generatedImages?.map(({ prompt }) => prompt)).toEqual(names)
})

test('a picture is no search result where the server gives its calls no ids', async () => {
  const calls = [
    { name: 'search_notes', arguments: '{"query":"garden"}' },
    { name: 'image_generate', arguments: '{"prompt":"a garden"}' },
  ]
  const server = await startModelServer(({ messages }, response) => {
    const call = calls[messages.filter(({ role }) => role === 'tool').length]
    const delta = call ? { tool_calls: [{ index: 0, function: call }] } : { content: 'There' }
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk(delta))
  })
  const { user, modelId } = await connect(service, 'no-ids@example.com', server.baseURL)
  const { events } = await ask(user, { modelId, messages: [question('Draw my garden')] })
  const ids = events.flatMap((event) => (event.type === 'tool-input-start' ? event.toolCallId : []))
  expect(new Set(ids).size).toBe(2)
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
  const { user, modelId } = await connect(service, 'strict@example.com', server.baseURL)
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

test('a conversation that is too long for tools ends without them, and all others keep theirs', async () => {
  const server = await startModelServer(({ messages, tools }, response) => {
    if (tools && JSON.stringify(messages).includes('long')) return refuse(response, 400, 'too many tokens')
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'Yes' }))
  })
  const { user, modelId } = await connect(service, 'tokens@example.com', server.baseURL)
  const told = async (text: string) => {
    await ask(user, { modelId, messages: [question(text)], enableThinking: true })
    const { messages, tools, reasoning_effort } = server.requests.at(-1) ?? {}
    const knowsTools = JSON.stringify(messages).includes('search and read the user')
    return { hasTools: tools !== undefined, knowsTools, isThinking: reasoning_effort !== undefined }
  }
  expect(await told('long '.repeat(20))).toMatchObject({ hasTools: false, knowsTools: false })
  expect(await told('short')).toEqual({ hasTools: true, knowsTools: true, isThinking: true })
})

test('a model that knows no tools refuses them at the first question only', async () => {
  const server = await startModelServer(({ tools }, response) => {
    if (tools) return refuse(response, 400, 'no tools here')
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'Yes' }))
  })
  const { user, modelId } = await connect(service, 'toolless@example.com', server.baseURL)
  await ask(user, { modelId, messages: [question('Hello')] })
  const asked = server.requests.length
  await ask(user, { modelId, messages: [question('And tomorrow?')] })
  const askedForTools = () => server.requests.slice(asked).some(({ tools }) => tools)
  expect(askedForTools()).toBe(false)
  const later = Date.now() + 2 * 60 * 60 * 1000
  const clock = vi.spyOn(Date, 'now').mockReturnValue(later)
  await ask(user, { modelId, messages: [question('And next week?')] })
  clock.mockRestore()
  expect(askedForTools(), 'its server may have learnt them').toBe(true)
})

test.each([
  [401, 403, 'ai_provider_forbidden'],
  [429, 429, 'ai_quota_exceeded'],
  [503, 502, 'ai_provider_failed'],
])('a refusal with %i keeps its meaning', async (status, expected, error) => {
  const server = await startModelServer((_, response) => refuse(response, status, 'in its own words'))
  const { user, modelId } = await connect(service, `refused${status}@example.com`, server.baseURL)
  const { response, body } = await ask(user, { modelId, messages: [question('hello')] })
  expect(response.status).toBe(expected)
  expect(JSON.parse(body)).toEqual({ error, message: 'in its own words' })
})

test('what a model says after it has used a tool is a new paragraph', async () => {
  const search = { index: 0, id: 'c', function: { name: 'find_notes', arguments: '{"query":"ferry"}' } }
  const server = await startModelServer(({ messages }, response) => {
    const delta =
      messages.at(-1)?.role === 'tool'
        ? { content: 'It leaves at nine.' }
        : { content: 'I look in your notes.', tool_calls: [search] }
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk(delta))
  })
  const { user, modelId } = await connect(service, 'spoken@example.com', server.baseURL)
  const { text, conversationId } = await ask(user, { modelId, messages: [question('When?')] })
  expect(text).toBe('I look in your notes.\n\nIt leaves at nine.')
  expect(await get(user, 'conversation.get', { id: conversationId })).toMatchObject({
    messages: [{}, { parts: [{ text }] }],
  })
})

test('providers get their own thoughts and signatures back with what a tool has found', async () => {
  const search = { index: 0, id: 'c', function: { name: 'find_notes', arguments: '{"query":"ferry"}' } }
  const signed = { ...search, extra_content: { google: { thought_signature: 'S' } } }
  const server = await startModelServer(({ messages }, response) => {
    const isResult = messages.at(-1)?.role === 'tool'
    const asked = JSON.stringify(messages.at(-2))
    if (
      isResult &&
      !(asked.includes('"reasoning_content":"Hm."') && asked.includes('"thought_signature":"S"'))
    )
      return refuse(response, 400, 'The reasoning_content must be passed back.')
    response.writeHead(200, { 'content-type': 'text/event-stream' })
    if (isResult) return response.end(chunk({ content: 'At nine.' }))
    response.end(chunk({ reasoning_content: 'H' }) + chunk({ reasoning_content: 'm.', tool_calls: [signed] }))
  })
  const { user, modelId } = await connect(service, 'thinker@example.com', server.baseURL)
  expect((await ask(user, { modelId, messages: [question('When?')] })).text).toBe('At nine.')
})

test('a tool is not run without its arguments, and a refusal after it keeps its meaning', async () => {
  const search = { index: 0, id: 'c', function: { name: 'find_notes', arguments: '{"query": "bo' } }
  const server = await startModelServer(({ messages }, response) => {
    if (messages.at(-1)?.role === 'tool')
      return response.writeHead(429).end('[{"error":{"message":"Later"}}]')
    response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ tool_calls: [search] }))
  })
  const { user, modelId } = await connect(service, 'tool429@example.com', server.baseURL)
  const { events } = await ask(user, { modelId, messages: [question('hello')] })
  expect(events.at(-1)).toEqual({ type: 'error', errorText: 'Later', status: 429 })
  const [asked, told] = server.requests.at(-1)?.messages.slice(-2) ?? []
  expect(asked).toMatchObject({ tool_calls: [{ function: { arguments: '{}' } }] })
  expect(told?.content).toContain('no valid JSON')
})
