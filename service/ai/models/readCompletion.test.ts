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

test('a call may have any number', async () => {
  const call = { index: 4_294_967_294, id: 'a', function: { name: 'search', arguments: '{}' } }
  const events = []
  for await (const event of readCompletion(
    { ...demo, countUse: async () => {} },
    new Response(lineOf({ tool_calls: [call] })),
  )) {
    events.push(event)
  }
  expect(events).toEqual([{ type: 'tool', id: 'a', name: 'search', arguments: '{}' }])
})
