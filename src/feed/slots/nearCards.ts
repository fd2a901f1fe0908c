import { edgesOf, type PlacedGroup } from './placeCards.ts'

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
function nearInColumn(group: PlacedGroup<unknown>, column: number, { from, to }: FieldView) {
  const { items, columns } = group
  const length = Math.ceil((items.length - column) / columns)
  const indexOf = (row: number) => column + row * columns
  const first = firstOf(length, (row) => edgesOf(group, indexOf(row)).bottom > from)
  const end = firstOf(length, (row) => edgesOf(group, indexOf(row)).top >= to)
  return Array.from({ length: Math.max(0, end - first) }, (_, offset) => indexOf(first + offset))
}

/**
 * The indexes of the cards in the view, and of those that must stay wherever they are. People scroll past thousands:
 * to look at each of them every time takes longer than to draw the few that show.
 */
export function nearCards(
  group: PlacedGroup<{ id: string }>,
  view: FieldView,
  keptIds: readonly string[] = [],
): number[] {
  const { items, columns, top, height } = group
  const kept = keptIds.map((id) => items.findIndex((item) => item.id === id)).filter((index) => index >= 0)
  const isNear = top < view.to && top + height > view.from
  // The columns drift apart, so that each has others on screen.
  const seen = isNear ? Array.from({ length: columns }, (_, column) => nearInColumn(group, column, view)) : []
  return [...new Set([...seen.flat(), ...kept])].sort((a, b) => a - b)
}
