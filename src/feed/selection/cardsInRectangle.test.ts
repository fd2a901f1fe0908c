import { expect, test } from 'vitest'
import { type LegacyNote, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { placeCards } from '../../notes/slots/placeCards.ts'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { cardsInRectangle } from './cardsInRectangle.ts'

const note = (id: string): LegacyNote => ({ ...toLegacyNote(buildOptimisticNote({ content: id })), id })
const items = Array.from({ length: 1000 }, (_, index) => note(String(index)))
const sizes = items.map(() => ({ width: 100, height: 50, isMeasured: true }))
const placed = placeCards([{ items, sizes }], { columns: 2, gap: 10 })

test.each([
  [{ left: 0, top: 0, width: 10, height: 10 }, ['0']],
  [{ left: 0, top: 0, width: 110, height: 60 }, ['0', '1', '2', '3']],
  [{ left: 102, top: 0, width: 5, height: 10 }, []],
  [{ left: 150, top: 29_940, width: 0, height: 0 }, ['999']],
])('%j touches the cards %j', (rectangle, ids) => {
  expect(cardsInRectangle(placed, rectangle, 210)).toEqual(ids)
})
