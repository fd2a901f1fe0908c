import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sleep } from '../../platform/sleep.ts'
import { streamCloudChat } from './streamCloudChat.ts'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => void vi.useRealTimers())

const callbacks = {
  onConversation() {},
  onText() {},
  onToolCall() {},
  onToolInput() {},
  onToolResult() {},
}

test.each([
  { text: 'Hi', outcome: 'AI response timed out. Please retry.' },
  { text: 'a picture of 2 MB'.repeat(150_000), outcome: 'arrived' },
])(
  'a question of $text.length letters that takes 30 seconds to be sent: $outcome',
  async ({ text, outcome }) => {
    vi.stubGlobal('fetch', (_: unknown, { signal }: { signal: AbortSignal }) => {
      const stopped = new Promise((_, reject) =>
        signal.addEventListener('abort', () => reject(signal.reason)),
      )
      return Promise.race([sleep(30_000).then(() => new Response('')), stopped])
    })
    const parts = [{ type: 'text' as const, text }]
    const request = { messages: [{ id: 'u-1', role: 'user' as const, parts }] }
    const asked = streamCloudChat(request, callbacks).then(
      () => 'arrived',
      (error) => error.message,
    )
    await vi.advanceTimersByTimeAsync(31_000)
    expect(await asked).toBe(outcome)
  },
)
