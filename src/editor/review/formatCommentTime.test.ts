import { expect, test } from 'vitest'
import { formatCommentTime } from './formatCommentTime.ts'

const minute = 60_000
const hour = 60 * minute
const now = new Date(2026, 4, 20, 12).getTime()

test.each([
  [0, '0m'],
  [59 * minute, '59m'],
  [60 * minute, '1h'],
  [24 * hour - 1, '23h'],
  [47 * hour, '1d'],
  [48 * hour, '05/18/2026'],
])('a comment written %i ms ago shows %s', (elapsed, label) => {
  expect(formatCommentTime(new Date(now - elapsed), now)).toBe(label)
})
