import { expect, test } from 'vitest'
import { formatRelativeDay } from './formatRelativeDay.ts'

test.each([
  ['2026-03-28', 'yesterday'],
  ['2026-03-29', 'today'],
  ['2026-03-30', 'tomorrow'],
  ['2026-04-02', 'April 2, 2026'],
  ['0024-04-02', 'April 2, 24'],
  ['2026-02-30', undefined],
  ['next week', undefined],
])('%s is %s', (day, words) => {
  expect(formatRelativeDay(day, new Date(2026, 2, 29, 0, 30))).toBe(words)
})
