import { expect, test } from 'vitest'
import { matchesSearch } from './CommandList.tsx'

test.each([
  ['', true],
  [' CODE ', true],
  ['block co', true],
  ['ecran', true],
  ['code quote', false],
])('"%s" finds the item: %s', (search, found) => {
  expect(matchesSearch(search, ['Code block', 'Écran'])).toBe(found)
})
