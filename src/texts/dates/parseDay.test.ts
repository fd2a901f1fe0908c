import { expect, test } from 'vitest'
import { formatNearDay } from './formatNearDay.ts'
import { parseDay } from './parseDay.ts'

test.each([
  ['2026-03-28', 'yesterday'],
  ['2026-03-29', 'today'],
  ['2026-03-30', 'tomorrow'],
  ['2026-04-02', 'April 2, 2026'],
  ['0024-04-02', 'April 2, 24'],
  ['2026-02-30', undefined],
  ['2026-25-12', undefined],
  ['next week', undefined],
])('%s is %s', (text, words) => {
  const day = parseDay(text)
  expect(day && formatNearDay(day, new Date(2026, 2, 29, 0, 30))).toBe(words)
})
