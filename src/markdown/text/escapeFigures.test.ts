import { expect, test } from 'vitest'
import { escapeUnfinished } from './escapeFigures.ts'

test.each([
  ['14.', '14\\.'],
  ['14. ', '14\\. '],
  ['1. ', '1. '],
  ['Milk\n-', 'Milk\n\\-'],
  ['- Milk', '- Milk'],
  ['3*9', '3\\*9'],
])('a text that ends with %j has begun no item yet', (typed, text) => {
  expect(escapeUnfinished(typed)).toBe(text)
})
