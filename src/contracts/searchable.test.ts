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

test.each([
  ['Résumé.pdf', 'resume'],
  ['Bericht １２３', '123'],
  ['مُحَمَّد', 'محمد'],
  ['Ёлка', 'елка'],
  ['שָׁלוֹם', 'שלום'],
  ['Đường về Łódź', 'duong ve lodz'],
  ['می\u200Cخواهم', 'میخواهم'],
  ['كتابي', 'کتابی'],
  ['القاهرة', 'القاهره'],
  ['٢٥ و ۲۵', '25 و 25'],
  ['co\u00ADop', 'coop'],
  ['Café', 'cafe\u0301'],
])('"%s" is found by "%s"', (name, text) => {
  expect(matchesSearch(name, text)).toBe(true)
})

test.each([
  ['район', 'раион'],
  ['a ≠ b', 'a = b'],
  ['が', 'か'],
  ['มี', 'มา'],
  ['की', 'का'],
])('"%s" is another word than "%s"', (name, text) => {
  expect(matchesSearch(name, text)).toBe(false)
})

test('Turkish names are found in both cases', () => {
  expect([matchesSearch('İstanbul', 'istanbul'), matchesSearch('ısı', 'ISI')]).toEqual([true, true])
})
