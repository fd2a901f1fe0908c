import { expect, test } from 'vitest'
import { splitTextIntoLines } from './splitTextIntoLines.ts'

test.each([
  ['', ''],
  ['one two', 'one two'],
  ['one two three four', 'one two\nthree four'],
  ['abcdefghijklmnopqrstuvw', 'abcdefghij\nklmnopqrst\nuvw'],
  ['a bcdefghijklm', 'a bcdefghi\njklm'],
  ['one\ntwo', 'one\ntwo'],
])('%j', (text, lines) => {
  expect(splitTextIntoLines(text, 10)).toBe(lines)
})
