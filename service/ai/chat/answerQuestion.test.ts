import { expect, onTestFinished, test, vi } from 'vitest'
import { demoModels } from '../models/demo/demoModels.ts'
import { chunk } from '../testModelServer.ts'
import { answerQuestion } from './answerQuestion.ts'
import { StoredAnswer } from './StoredAnswer.ts'

const [demo] = demoModels
if (!demo) throw new Error('There is no demo model.')

test('a model that thinks for minutes costs its reader a few megabytes', async () => {
  const thoughts = Array(1000).fill(chunk({ reasoning_content: 'hm '.repeat(33) }))
  const model = { ...demo, fetch: async () => new Response(thoughts.join('')), countUse: async () => {} }
  const answer = new StoredAnswer({} as never, 'turn')
  vi.spyOn(answer, 'saveSometimes').mockImplementation(async () => void vi.setSystemTime(Date.now() + 300))
  onTestFinished(() => void vi.useRealTimers())
  const question = { messages: [], tools: [], signal: new AbortController().signal }
  let size = 0
  for await (const event of answerQuestion(model, question, answer)) size += JSON.stringify(event).length
  expect(size).toBeLessThan(10_000_000)
})
