import { afterEach, expect, test, vi } from 'vitest'
import { MessageLoad } from './MessageLoad.ts'

afterEach(() => vi.useRealTimers())

const picture = { data: 'a'.repeat(14_680_064) }

test.each([
  ['many small messages', 3900, 0],
  ['pictures of the largest size', 3, picture],
  ['bytes', 3, { value: new Uint8Array(1_000_000) }],
  ['long names', 3, { [picture.data]: 0 }],
])('%s are too much within ten seconds, not over a longer time', (_, most, message) => {
  vi.useFakeTimers()
  const load = new MessageLoad()
  const accept = (count: number) => Array.from({ length: count }, () => load.accept(message)).every(Boolean)
  expect(accept(most)).toBe(true)
  vi.advanceTimersByTime(10_000)
  expect(accept(most)).toBe(true)
  expect(accept(1000)).toBe(false)
})

test('a value that contains itself is read once', () => {
  const loop: unknown[] = []
  loop.push(loop, loop)
  expect(new MessageLoad().accept(loop)).toBe(true)
})

const shared = Array.from({ length: 30 }).reduce<unknown>((value) => [value, value], 'beans')

test.each([
  ['shared parts, which JSON repeats a billion times', shared],
  ['an array with billions of gaps', new Array(4e9)],
  ['bytes, each of which JSON writes out', new Uint8Array(14e6)],
])('one small message with %s is too much', (_, value) => {
  expect(new MessageLoad().accept({ value })).toBe(false)
})
