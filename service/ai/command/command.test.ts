import { expect, test } from 'vitest'
import type { AiCommandEvent } from '../../../src/contracts/ai/editorCommand.ts'
import { parseNote } from '../../../src/editor/markdown/parseNote.ts'
import { startService, type Visitor } from '../../testService.ts'
import { searchKey, startSearchProviders } from '../search/testSearchProviders.ts'
import { chunk, startModelServer } from '../testModelServer.ts'

const service = await startService({ hasDemoModel: true })
const ada = await service.visitor().signUp('ada@example.com')

const note = parseNote(
  'I recieve **teh** letter.\n\nIts adress is wrong.\n\n| a | b |\n| --- | --- |\n| teh | dog |',
).map((block, index) => ({ ...block, id: `b${index}` }))

interface Place {
  toolName?: string
  nodes?: object[]
}

const request = (text: string, place: Place = {}) => ({
  ctx: { children: note, ...place },
  id: 'editor',
  trigger: 'submit-message',
  messages: [{ id: 'u1', role: 'user', parts: [{ type: 'text', text }] }],
  editorContext: { documentText: '', hasSelection: false, selectedText: '' },
})

async function command(visitor: Visitor, body: object) {
  const response = await visitor.post('/api/ai/command', body)
  const lines = (await response.text()).split('\n').filter((line) => line.startsWith('data: {'))
  const events: AiCommandEvent[] = lines.map((line) => JSON.parse(line.slice('data: '.length)))
  const text = events.map((event) => (event.type === 'text-delta' ? event.delta : '')).join('')
  const parts = events.flatMap((event) => ('data' in event ? [event.data] : []))
  return { status: response.status, events, text, parts }
}

test('a command is answered in pieces, for its own user', async () => {
  const { text, events } = await command(ada, request('Go on', { toolName: 'generate' }))
  expect(text).toContain('Go on')
  expect(events.filter(({ type }) => type === 'text-delta').length).toBeGreaterThan(3)
  expect(events.at(-1)).toMatchObject({ type: 'finish' })
  expect((await command(service.visitor(), request('Go on'))).status).toBe(401)
  expect((await command(ada, { messages: [] })).status).toBe(400)
})

test('an edit answers the selected blocks in their order, without their looks', async () => {
  const nodes = note.slice(0, 2).map((block) => ({ ...block, align: 'right' }))
  const spelling = { toolName: 'edit', nodes }
  const { text, parts } = await command(ada, request('Fix the spelling', spelling))
  expect(text).toBe('I receive **the** letter.\n\nIts address is wrong.')
  expect(parts).toEqual([])
})

test('several cells are answered one by one', async () => {
  const cells = [
    { type: 'td', id: 'c1', children: [{ type: 'p', children: [{ text: 'teh' }] }] },
    { type: 'td', id: 'c2', children: [{ type: 'p', children: [{ text: 'dog' }] }] },
  ]
  const { text, parts } = await command(ada, request('Fix the spelling', { toolName: 'edit', nodes: cells }))
  expect(text).toBe('')
  expect(parts).toEqual([
    { cellUpdate: { id: 'c1', content: 'the' } },
    { cellUpdate: { id: 'c2', content: 'dog' } },
    { status: 'finished' },
  ])
})

test('a free prompt on a selection chooses its tool, and comments name words that the note has', async () => {
  const nodes = note.slice(1, 2)
  const edit = await command(ada, request('Say it better', { nodes }))
  expect(edit.parts).toEqual(['edit'])
  expect(edit.text).toBe('Its adress is better wrong.')
  const { text, parts } = await command(ada, request('Comment on this', { nodes }))
  expect(text).toBe('')
  expect(parts).toMatchObject([
    'comment',
    { comment: { blockId: 'b1', content: 'Its adress is wrong.' } },
    { status: 'finished' },
  ])
})

test('a command finds on the web what the note lacks', async () => {
  const search = await startSearchProviders()
  const server = await startModelServer(
    ({ messages, tools }, response) => {
      const last = messages.at(-1)
      const call = { index: 0, id: 'c', function: { name: 'web_search', arguments: '{"query":"ferry"}' } }
      const delta =
        last?.role === 'tool' || !tools ? { content: `Found: ${last?.content}` } : { tool_calls: [call] }
      response.writeHead(200, { 'content-type': 'text/event-stream' }).end(`${chunk(delta)}data: [DONE]\n\n`)
    },
    [{ id: 'writer' }],
  )
  const bob = await service.visitor().signUp('bob@example.com')
  const connection = { provider: 'custom', key: 'k', baseURL: server.baseURL }
  await bob.post('/trpc/aiKey.upsert', { json: connection })
  const ask = async () => (await command(bob, request('When?', { toolName: 'generate' }))).text
  expect(await ask()).not.toContain('ferry.example')
  const entry = { provider: 'brave', apiKey: searchKey, makeActive: true }
  await bob.post('/trpc/searchProvider.upsert', { json: entry })
  expect(await ask()).toContain('https://ferry.example/times')
  search.close()
})

test('half a correction is refused, and half a new text is kept', async () => {
  const end = `data: ${JSON.stringify({ choices: [{ delta: {}, finish_reason: 'length' }] })}\n\n`
  const server = await startModelServer(
    (_, response) =>
      response
        .writeHead(200, { 'content-type': 'text/event-stream' })
        .end(`${chunk({ content: 'I receive' })}${end}`),
    [{ id: 'writer' }],
  )
  const cy = await service.visitor().signUp('cy@example.com')
  await cy.post('/trpc/aiKey.upsert', { json: { provider: 'custom', key: 'k', baseURL: server.baseURL } })
  const nodes = note.slice(0, 2)
  const edit = await command(cy, request('Fix the spelling', { toolName: 'edit', nodes }))
  expect(edit.events.slice(-2)).toMatchObject([{ type: 'finish', finishReason: 'length' }, { type: 'error' }])
  const addition = await command(cy, request('Go on', { toolName: 'generate' }))
  expect(addition.text).toBe('I receive')
  expect(addition.events.at(-1)).toEqual({ type: 'finish', finishReason: 'length' })
})

test('the writer knows the day where its user is', async () => {
  const today = 'Fri Jan 01 2027, Asia/Tokyo'
  expect((await command(ada, { ...request('/echo'), today })).text).toContain(today)
})

test('a request without a note is about its selected text', async () => {
  const body = request('Translate', { toolName: 'generate' })
  const { text } = await command(ada, {
    ...body,
    ctx: { toolName: 'generate' },
    editorContext: { selectedText: 'Hallo' },
    messages: [{ id: 'u1', role: 'user', parts: [{ type: 'text', text: '/echo' }] }],
  })
  expect(text).toContain('<Selection>\nHallo')
})

const longNote = (length: number) =>
  parseNote(Array.from({ length }, (_, index) => `Paragraph ${index} of many.`).join('\n\n'))

test('of a long note, the model reads what is around the caret', async () => {
  const children = longNote(3000)
  const place = { children, toolName: 'generate', selection: { anchor: { path: [1500, 0], offset: 0 } } }
  const { text } = await command(ada, { ...request('/echo'), ctx: place })
  const read = Array.from(text.matchAll(/Paragraph (\d+) of/g), ([, number]) => Number(number))
  expect(read).toContain(1500)
  expect([Math.min(...read) > 500, Math.max(...read) < 2500]).toEqual([true, true])
})

test.each([
  [3000, []],
  [6000, [true]],
])(
  'of %i paragraphs, the model reads all that a summary can hold, or the answer says that it did not',
  async (count, parts) => {
    const ctx = { children: longNote(count), toolName: 'generate' }
    const answer = await command(ada, { ...request('/echo {editor}'), ctx })
    expect(answer.text).toContain('Paragraph 2999 of')
    expect(answer.parts).toEqual(parts)
  },
)

test.each(['generate', 'comment'])(
  'of a log of a megabyte in one block, a command to %s sends a part, and says so',
  async (toolName) => {
    const server = await startModelServer(
      (_, response) =>
        response.writeHead(200, { 'content-type': 'text/event-stream' }).end(chunk({ content: 'Yes' })),
      [{ id: 'writer' }],
    )
    const dee = await service.visitor().signUp(`${toolName}@example.com`)
    await dee.post('/trpc/aiKey.upsert', { json: { provider: 'custom', key: 'k', baseURL: server.baseURL } })
    const children = parseNote(`Log\n\n${'all is well '.repeat(90_000)}The end.`)
    const { parts } = await command(dee, { ...request('See {editor}'), ctx: { children, toolName } })
    const sent = JSON.stringify(server.requests.at(-1)?.messages)
    expect(sent.length).toBeLessThan(130_000)
    expect(sent).toContain('all is well')
    expect(parts).toContain(true)
  },
)

test('comments on a part of a long note say so, unless it was selected', async () => {
  const children = longNote(3000).map((block, index) => ({ ...block, id: `b${index}` }))
  for (const [nodes, isExcerpt] of [
    [[], true],
    [children.slice(0, 1), false],
  ] as const) {
    const { parts } = await command(ada, {
      ...request('Comment'),
      ctx: { children, nodes, toolName: 'comment' },
    })
    expect(parts.includes(true)).toBe(isExcerpt)
  }
})

test('the model goes on from the block with the caret, also if the editor shows removed ones above it', async () => {
  const body = request('/echo', { toolName: 'generate' })
  const ctx = { ...body.ctx, selection: { anchor: { path: [2, 0], offset: 0 } } }
  const { text } = await command(ada, { ...body, ctx, editorContext: { blockId: 'b1', selectedText: '' } })
  expect(text).toContain('<Block>\nIts adress is wrong.')
})
