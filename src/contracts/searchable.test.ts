import { expect, test } from 'vitest'
import { findsAll } from './searchable.ts'

test.each([
  ['', true],
  [' CODE ', true],
  ['block co', true],
  ['ecran', true],
  ['code quote', false],
])('"%s" finds the item: %s', (search, found) => {
  expect(findsAll(search, { in: ['Code block', 'Écran'] })).toBe(found)
})
