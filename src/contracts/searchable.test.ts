import { expect, test } from 'vitest'
import { findsAll, matchesSearch } from './searchable.ts'

test.each([
  ['', true],
  [' CODE ', true],
  ['block co', true],
  ['ecran', true],
  ['code quote', false],
])('"%s" finds the item: %s', (search, found) => {
  expect(findsAll(search, { in: ['Code block', 'Écran'] })).toBe(found)
})

test('Turkish names are found in both cases', () => {
  expect([matchesSearch('İstanbul', 'istanbul'), matchesSearch('ısı', 'ISI')]).toEqual([true, true])
})
