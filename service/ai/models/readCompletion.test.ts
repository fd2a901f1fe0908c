import { expect, test, vi } from 'vitest'
import { demoModels } from './demo/demoModels.ts'
import { readCompletion } from './readCompletion.ts'

const [demo] = demoModels
if (!demo) throw new Error('There is no demo model.')

const lineOf = (delta: object) => `data: ${JSON.stringify({ choices: [{ delta }] })}\n\n`

test('an answer that people stop counts too', async () => {
  const countUse = vi.fn(async () => {})
  const beginning = lineOf({ content: 'Once upon a time' })
  const endless = new ReadableStream({
    start: (controller) => controller.enqueue(new TextEncoder().encode(beginning)),
  })
  for await (const _ of readCompletion({ ...demo, countUse }, new Response(endless))) break
  expect(countUse).toHaveBeenCalledExactlyOnceWith('chat', 4)
})

const long = 'x'.repeat(50_000)

test.each([
  ['an answer without end', { content: long }],
  ['thoughts without end', { reasoning: long }],
  ['an input without end', { tool_calls: [{ index: 0, function: { name: 'search', arguments: long } }] }],
  ['calls without end', { tool_calls: Array(30).fill({ function: { name: 'search' } }) }],
  ['texts beside other things', { reasoning: { length: 'x' }, content: long }],
])('%s ends', async (_, delta) => {
  const line = new TextEncoder().encode(lineOf(delta))
  let sent = 0
  const endless = new ReadableStream({
    pull(controller) {
      sent++
      controller.enqueue(line)
    },
  })
  const read = async () => {
    for await (const _ of readCompletion({ ...demo, countUse: async () => {} }, new Response(endless)));
  }
  await expect(read()).rejects.toThrow('too long')
  expect(sent).toBeLessThan(60)
})

test.each([
  ['length', 'length limit'],
  ['content_filter', 'filter'],
])('an answer that ends because of "%s" is not taken for a whole one', async (finish_reason, reason) => {
  const end = `data: ${JSON.stringify({ choices: [{ delta: {}, finish_reason }] })}\n\n`
  const answer = new Response(`${lineOf({ content: 'Half' })}${end}`)
  let text = ''
  const read = async () => {
    for await (const event of readCompletion({ ...demo, countUse: async () => {} }, answer)) {
      if (event.type === 'text') text += event.text
    }
  }
  await expect(read()).rejects.toThrow(reason)
  expect(text).toBe('Half')
})

const piece = (index: number | undefined, id: string | undefined, name: string | undefined, input: string) =>
  lineOf({ tool_calls: [{ index, id, function: { name, arguments: input } }] })
const rest = piece(0, undefined, undefined, '1}')

test.each([
  ['pieces in turn', [piece(0, 'a', 'search', '{"q":'), piece(1, 'b', 'read', '{}'), rest]],
  ['one number for all', [piece(0, 'a', 'search', '{"q":'), rest, piece(0, 'b', 'read', '{}')]],
  ['one number and no ids', [piece(0, undefined, 'search', '{"q":1}'), piece(0, undefined, 'read', '{}')]],
  [
    'a name with each piece',
    [piece(0, 'a', 'search', '{"q":'), piece(0, 'a', 'search', '1}'), piece(1, 'b', 'read', '{}')],
  ],
  ['numbers of any size', [piece(4_294_967_294, 'a', 'search', '{"q":1}'), piece(7, 'b', 'read', '{}')]],
  [
    'no numbers',
    [
      piece(undefined, 'a', 'search', '{"q":'),
      piece(undefined, undefined, undefined, '1}'),
      piece(undefined, 'b', 'read', '{}'),
    ],
  ],
])('tool calls are understood with %s', async (_, pieces) => {
  const events = []
  const server = { ...demo, countUse: async () => {} }
  for await (const event of readCompletion(server, new Response(pieces.join('')))) events.push(event)
  expect(events).toMatchObject([
    { type: 'tool', name: 'search', arguments: '{"q":1}' },
    { type: 'tool', name: 'read', arguments: '{}' },
  ])
})

test('a tool that is called twice runs twice, also with one number and no ids', async () => {
  const pieces = [1, 2].flatMap((value) => [
    piece(0, undefined, 'search', '{"q":'),
    piece(0, undefined, undefined, `${value}}`),
  ])
  const events = []
  const server = { ...demo, countUse: async () => {} }
  for await (const event of readCompletion(server, new Response(pieces.join('')))) events.push(event)
  expect(events).toMatchObject([{ arguments: '{"q":1}' }, { arguments: '{"q":2}' }])
})

test('a model that does not want to answer says so in its own words', async () => {
  const answer = new Response(lineOf({ content: null, refusal: "I can't help with that." }))
  const events = []
  for await (const event of readCompletion({ ...demo, countUse: async () => {} }, answer)) events.push(event)
  expect(events).toEqual([{ type: 'text', text: "I can't help with that." }])
})

const parts = ['Good ', 'morning'].map((text) => ({ type: 'text', text }))
const greeting = { choices: [{ message: { content: 'Good morning' } }] }

test.each([
  ['a whole one, called plain text', JSON.stringify(greeting)],
  ['a whole one in many lines', JSON.stringify(greeting, null, 2)],
  ['a text in parts', lineOf({ content: parts })],
])('an answer is read as %s', async (_, body) => {
  const events = []
  const server = { ...demo, countUse: async () => {} }
  for await (const event of readCompletion(server, new Response(body))) events.push(event)
  expect(events).toEqual([{ type: 'text', text: 'Good morning' }])
})
