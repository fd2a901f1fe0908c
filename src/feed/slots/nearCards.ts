import type { CardPlace } from './placeCards.ts'

/** A part of a field of cards, in pixels from its top. */
export interface FieldView {
  from: number
  to: number
}

/** The first number from 0 on for which something holds that holds for all after it too; `end` when there is none. */
function firstOf(end: number, holds: (number: number) => boolean): number {
  let [low, high] = [0, end]
  while (low < high) {
    const middle = (low + high) >> 1
    if (holds(middle)) high = middle
    else low = middle + 1
  }
  return low
}

/**
 * The indexes of the cards that lie in a part of their group. People scroll past thousands: to look at each of them
 * every time takes longer than to draw the few that show.
 */
export function nearCards(places: readonly CardPlace[], columns: number, { from, to }: FieldView): number[] {
  const found: number[] = []
  // The columns drift apart, so that each has others on screen.
  for (let column = 0; column < columns; column++) {
    const length = Math.ceil((places.length - column) / columns)
    const indexOf = (row: number) => column + row * columns
    const placeOf = (row: number) => places[indexOf(row)] ?? { top: 0, height: 0 }
    const end = firstOf(length, (row) => placeOf(row).top >= to)
    let row = firstOf(length, (row) => placeOf(row).top + placeOf(row).height > from)
    for (; row < end; row++) found.push(indexOf(row))
  }
  return found.sort((a, b) => a - b)
}
