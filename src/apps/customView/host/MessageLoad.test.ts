import { afterEach, expect, test, vi } from 'vitest'
import { MessageLoad } from './MessageLoad.ts'

afterEach(() => vi.useRealTimers())

test.each([
  ['many small messages', 20_000, 0],
  ['few that take long to read', 2, 2500],
])('%s are too much within ten seconds, not over a longer time', (_, most, milliseconds) => {
  vi.useFakeTimers()
  const load = new MessageLoad()
  const accept = (count: number) =>
    Array.from({ length: count }, () => load.accept(milliseconds)).every(Boolean)
  expect(accept(most)).toBe(true)
  vi.advanceTimersByTime(10_000)
  expect(accept(most)).toBe(true)
  expect(accept(1)).toBe(false)
})
