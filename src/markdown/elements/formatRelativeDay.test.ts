import { expect, test } from 'vitest'
import { formatRelativeDay } from './formatRelativeDay.ts'

test.each([
  ['2026-03-28', 'en', 'Yesterday'],
  ['2026-03-29', 'zh', '今天'],
  ['2026-03-30', 'en', 'Tomorrow'],
  ['2026-04-02', 'en', 'April 2, 2026'],
  ['2026-02-30', 'en', undefined],
  ['next week', 'en', undefined],
])('%s in %s is %s', (day, language, words) => {
  expect(formatRelativeDay(day, new Date(2026, 2, 29, 0, 30), language)).toBe(words)
})
