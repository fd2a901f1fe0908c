import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sleep } from '../../platform/sleep.ts'
import { fetchWithIdleTimeout } from './fetchWithIdleTimeout.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Answers after some seconds, then sends a letter after each of the pauses. Ignores signals. */
const answering = (head: number, ...pauses: number[]) => ({
  fetcher: async () => {
    await sleep(head * 1000)
    const body = new ReadableStream<Uint8Array>({
      async pull(stream) {
        const pause = pauses.shift()
        if (pause === undefined) return stream.close()
        await sleep(pause * 1000)
        stream.enqueue(new TextEncoder().encode('a'))
      },
    })
    return new Response(body)
  },
})

test.each([
  { pauses: [89, 80, 80], outcome: 'aa' },
  { pauses: [91], outcome: 'AI response timed out' },
  { pauses: [10, 80, 91], outcome: 'AI response timed out' },
])('pauses of $pauses seconds end in "$outcome"', async ({ pauses: [head = 0, ...pauses], outcome }) => {
  const text = fetchWithIdleTimeout('/', {}, answering(head, ...pauses))
    .then((response) => response.text())
    .catch((error) => error.message)
  await vi.advanceTimersByTimeAsync(300_000)
  expect(await text).toBe(outcome)
})

test('who stops the request gets their own reason', async () => {
  const controller = new AbortController()
  const request = fetchWithIdleTimeout('/', { signal: controller.signal }, answering(60))
  const reason = expect(request).rejects.toThrow('Enough')
  controller.abort(new Error('Enough'))
  await reason
  expect(vi.getTimerCount()).toBe(1)
})
