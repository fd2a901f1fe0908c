import { expect, test, vi } from 'vitest'
import { demoModels } from './demo/demoModels.ts'
import { readCompletion } from './readCompletion.ts'

test('an answer that people stop counts too', async () => {
  const [demo] = demoModels
  if (!demo) throw new Error('There is no demo model.')
  const countUse = vi.fn(async () => {})
  const beginning = `data: ${JSON.stringify({ choices: [{ delta: { content: 'Once upon a time' } }] })}\n\n`
  const endless = new ReadableStream({
    start: (controller) => controller.enqueue(new TextEncoder().encode(beginning)),
  })
  for await (const _ of readCompletion({ ...demo, countUse }, new Response(endless))) break
  expect(countUse).toHaveBeenCalledExactlyOnceWith('chat', 4)
})
