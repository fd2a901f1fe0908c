import { expect, test } from 'vitest'
import { updateStableList } from './useStableList.ts'

/** "b*" is pinned, "b+" has another text, "b<" an older date. */
const notes = (list: string) =>
  list.split(' ').map((name) => ({
    name,
    id: name.charAt(0),
    isTop: name.endsWith('*'),
    createdAt: name.endsWith('<') ? '2020-01-01' : '2026-01-01',
  }))

test.each([
  ['a new note is held back, the next page is not', 'n a b c d', 'a b c d'],
  ['a changed note keeps its place', 'c+ a b d', 'a b c+ d'],
  ['a pinned note moves', 'c* n a b', 'c* a b'],
  ['a re-dated note moves', 'b c a<', 'b c a<'],
  ['a deleted note is removed', 'a c', 'a c'],
])('%s', (_, now, shown) => {
  expect(updateStableList({ shown: notes('a b c'), removed: new Set() }, notes(now)).shown).toEqual(
    notes(shown),
  )
})

test.each([
  ['returns, a new one is still held back', 'n a b c', 'a b c'],
  ['returns, a new order is still held back', 'n c b a', 'a c b'],
  ['returns on a later page, with all before it', 'n a c d e b f', 'a c d e b f'],
])('a removed note %s', (_, now, shown) => {
  const without = updateStableList({ shown: notes('a b c'), removed: new Set() }, notes('a c'))
  expect(updateStableList(without, notes(now)).shown).toEqual(notes(shown))
})
