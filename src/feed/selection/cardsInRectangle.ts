import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { nearGroups } from '../../notes/slots/nearCards.ts'
import type { PlacedCards } from '../../notes/slots/placeCards.ts'

export interface Rectangle {
  /** From the side of the field where lines begin. */
  left: number
  top: number
  width: number
  height: number
}

/** The ids of all cards that touch a rectangle of their field, mounted or not, without notes that can't be selected. */
export const cardsInRectangle = (
  placed: PlacedCards<LegacyNote>,
  { left, top, width, height }: Rectangle,
  fieldWidth: number,
): string[] =>
  // One pixel more at the end: touching edges count.
  nearGroups(placed, { from: top, to: top + height + 1 }).flatMap(({ near, items, columns, sizes }) =>
    near.flatMap((index) => {
      const column = index % columns
      const cardWidth = sizes[index]?.width ?? 0
      const cardLeft = columns > 1 ? (column * (fieldWidth - cardWidth)) / (columns - 1) : 0
      const isHit = cardLeft <= left + width && cardLeft + cardWidth >= left
      const note = items[index]
      return isHit && note && !note.isOffline ? note.id : []
    }),
  )
