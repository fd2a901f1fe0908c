import { expect, test } from 'vitest'
import { truncateUtf8 } from './truncateUtf8.ts'

test.each([
  ['beans', 5, 'beans'],
  ['beans', 4, 'bean'],
  ['豆子', 5, '豆'],
  ['a🫘', 4, 'a'],
  ['', 4, ''],
])('%s in %i bytes is %s', (text, bytes, start) => {
  expect(truncateUtf8(text, bytes)).toBe(start)
})
