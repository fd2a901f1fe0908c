import { expect, test } from 'vitest'
import { undisturbed } from './undisturbed.ts'

/** "b*" is pinned, "b+" has another text, "b<" an older date. */
const notes = (list: string) =>
  list.split(' ').map((name) => ({
    name,
    id: name.charAt(0),
    isTop: name.endsWith('*'),
    createdAt: name.endsWith('<') ? '2020-01-01' : '2026-01-01',
  }))

test.each([
  ['a new note waits, the next page does not', 'n a b c d', 'a b c d'],
  ['a changed note stays where it is read', 'c+ a b d', 'a b c+ d'],
  ['a pinned one moves', 'c* n a b', 'c* a b'],
  ['and so does one with another date', 'b c a<', 'b c a<'],
  ['one that is gone leaves', 'a c', 'a c'],
])('%s', (_, now, shown) => {
  expect(undisturbed({ shown: notes('a b c'), gone: new Set() }, notes(now)).shown).toEqual(notes(shown))
})

test.each([
  ['comes back, and a new one still waits', 'n a b c', 'a b c'],
  ['and so does a new order', 'n c b a', 'a c b'],
  ['or on a later page, with all before it', 'n a c d e b f', 'a c d e b f'],
])('a note that has left %s', (_, now, shown) => {
  const without = undisturbed({ shown: notes('a b c'), gone: new Set() }, notes('a c'))
  expect(undisturbed(without, notes(now)).shown).toEqual(notes(shown))
})
