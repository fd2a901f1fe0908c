import { expect, test } from 'vitest'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { cardAt, type Deck, newDeck, turn, turnTo, withLatest, withoutCard, withRestored } from './deck.ts'

const card = (id: string, content = id) => ({ ...buildOptimisticNote({ content }), id })
const deckOf = (ids: string, position = 0): Deck => ({ ...newDeck([...ids].map((id) => card(id))), position })
/** The cards, with the one on top in brackets. */
const show = ({ notes, position }: Deck) =>
  notes.map(({ id }, index) => (index === position ? `[${id}]` : id)).join('')

test('the deck begins again at both ends', () => {
  expect(show(turn(deckOf('abc', 2), 1))).toBe('[a]bc')
  expect(show(turn(deckOf('abc'), -1))).toBe('ab[c]')
  const single = deckOf('a')
  expect(turn(single, 1)).toBe(single)
  expect(cardAt(single, -1)?.id).toBe('a')
  expect(cardAt(deckOf('abc'), -1)?.id).toBe('c')
  expect(cardAt(newDeck([]), 1)).toBeUndefined()
})

test.each([
  ['the one on top', deckOf('abc', 1), 'b', 'a[c]'],
  ['the last one', deckOf('abc', 2), 'c', 'a[b]'],
  ['the only one', deckOf('a'), 'a', ''],
  ['one that has been turned away since', deckOf('abc', 2), 'a', 'b[c]'],
])('without %s', (_, deck, id, left) => {
  expect(show(withoutCard(deck, id))).toBe(left)
})

test.each([
  ['at its place', deckOf('ac', 1), 1, 'a[b]c'],
  ['at the end of a deck that is shorter by now', deckOf('a'), 3, 'a[b]'],
  ['once', deckOf('abc', 2), 0, 'a[b]c'],
])('a restored card is back %s', (_, deck, place, whole) => {
  expect(show(withRestored(deck, card('b'), place))).toBe(whole)
})

test('a floating card comes on top, and joins the deck if it is new', () => {
  expect(turnTo(deckOf('abc', 1), card('a')).direction).toBe(-1)
  expect(show(turnTo(deckOf('abc', 1), card('x')))).toBe('abc[x]')
})

test('a later answer changes the notes where they lie', () => {
  const deck = deckOf('abc', 1)
  const later = withLatest(deck, [card('x'), card('b', 'edited')])
  expect(show(later)).toBe('a[b]c')
  expect(cardAt(later)?.content).toBe('edited')
  expect(
    withLatest(
      deck,
      [...deck.notes].map((note) => ({ ...note })),
    ),
  ).toBe(deck)
})
