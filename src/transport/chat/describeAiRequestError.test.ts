import { expect, test } from 'vitest'
import { describeAiRequestError } from './describeAiRequestError.ts'
import { EditorAiRequestError } from './EditorAiRequestError.ts'

const refusal = (status: number, body?: object) =>
  EditorAiRequestError.fromResponse(new Response(body && JSON.stringify(body), { status }))

test.each([
  [() => new DOMException('AI response timed out', 'TimeoutError'), 'AI response timed out'],
  [() => refusal(429, { error: 'ai_quota_exceeded' }), 'AI connection unavailable'],
  [() => refusal(429, { error: 'ai_concurrency_limit' }), 'AI is busy with another request'],
  [() => refusal(503, { error: 'chat_not_configured' }), 'No AI model configured'],
  [() => refusal(401, { error: 'another' }), 'Your session has expired'],
  [() => refusal(401, { error: 'ai_quota_exceeded' }), 'AI connection unavailable'],
  [() => refusal(500), 'AI could not complete this action'],
  [() => new Error('Unauthorized'), 'AI could not complete this action'],
])('%s is described as "%s"', async (fail, title) => {
  expect(describeAiRequestError(await fail(), false).title).toBe(title)
})

test('a refusal without words has its status', async () => {
  expect(await refusal(500)).toMatchObject({ code: 'http_500', message: 'http_500' })
})
