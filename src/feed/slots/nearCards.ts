import type { CardPlace, PlacedGroup } from './placeCards.ts'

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

/** The indexes of a column's cards that lie in the view. */
function nearInColumn(
  places: readonly CardPlace[],
  column: number,
  columns: number,
  { from, to }: FieldView,
) {
  const length = Math.ceil((places.length - column) / columns)
  const indexOf = (row: number) => column + row * columns
  const placeOf = (row: number) => places[indexOf(row)] ?? { top: 0, height: 0 }
  const first = firstOf(length, (row) => placeOf(row).top + placeOf(row).height > from)
  const end = firstOf(length, (row) => placeOf(row).top >= to)
  return Array.from({ length: Math.max(0, end - first) }, (_, offset) => indexOf(first + offset))
}

interface Identified {
  id: string
}

/**
 * The indexes of the cards in the view, and of those that must stay wherever they are. People scroll past thousands:
 * to look at each of them every time takes longer than to draw the few that show.
 */
export function nearCards<Item extends Identified>(
  { items, places, top }: PlacedGroup<Item>,
  columns: number,
  { from, to }: FieldView,
  kept: ReadonlySet<string> = new Set(),
): number[] {
  const view = { from: from - top, to: to - top }
  // The columns drift apart, so that each has others on screen.
  const seen = Array.from({ length: columns }, (_, column) => nearInColumn(places, column, columns, view))
  const stay = kept.size > 0 ? items.flatMap(({ id }, index) => (kept.has(id) ? [index] : [])) : []
  return [...new Set([...seen.flat(), ...stay])].sort((a, b) => a - b)
}
