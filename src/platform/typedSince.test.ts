import { expect, test } from 'vitest'
import { typedSince } from './typedSince.ts'

test.each([
  { text: 'Two minutes', left: '' },
  { text: 'Two minutes are enough', left: 'are enough' },
  { text: 'Three', left: 'Three' },
])('of $text, $left is left to send', ({ text, left }) => {
  expect(typedSince('Two minutes', text)).toBe(left)
})
