import type { PlacedCards, PlacedGroup } from './placeCards.ts'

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

const range = (first: number, end: number) =>
  Array.from({ length: Math.max(0, end - first) }, (_, offset) => first + offset)

/** Each index once, without those that were not found. */
const inOrder = (indexes: number[]) =>
  [...new Set(indexes)].filter((index) => index >= 0).sort((a, b) => a - b)

/** The indexes of a column's cards that lie in the view. */
function nearInColumn(group: PlacedGroup<unknown>, column: number, { from, to }: FieldView) {
  const { items, columns, edgesOf } = group
  const length = Math.ceil((items.length - column) / columns)
  const indexOf = (row: number) => column + row * columns
  const first = firstOf(length, (row) => edgesOf(indexOf(row)).bottom > from)
  const end = firstOf(length, (row) => edgesOf(indexOf(row)).top >= to)
  return range(first, end).map(indexOf)
}

/**
 * The indexes of the cards in the view, and of those that must stay wherever they are. People scroll past thousands:
 * to look at each of them every time takes longer than to draw the few that show.
 */
function nearCards(
  group: PlacedGroup<{ id: string }>,
  view: FieldView,
  keptIds: readonly string[],
): number[] {
  const { items, columns } = group
  const kept = keptIds.map((id) => items.findIndex((item) => item.id === id))
  // The columns drift apart, so that each has others on screen.
  const seen = range(0, columns).map((column) => nearInColumn(group, column, view))
  return inOrder([...seen.flat(), ...kept])
}

export interface NearGroup<Item> extends PlacedGroup<Item> {
  /** Among all groups. */
  index: number
  /** The indexes of its cards that are in the view, or must stay. */
  near: number[]
}

const endOf = (group: PlacedGroup<unknown> | undefined) => (group ? group.top + group.height : 0)

/** The groups that reach into the view, or have a card that must stay. A timeline has thousands of others. */
export function nearGroups<Item extends { id: string }>(
  { groups, groupAt }: PlacedCards<Item>,
  view: FieldView,
  keptIds: readonly string[] = [],
): NearGroup<Item>[] {
  const first = firstOf(groups.length, (index) => endOf(groupAt(index)) > view.from)
  const end = firstOf(groups.length, (index) => (groupAt(index)?.top ?? 0) >= view.to)
  const kept = keptIds.map((id) => groups.findIndex(({ items }) => items.some((item) => item.id === id)))
  return inOrder([...range(first, end), ...kept]).flatMap((index) => {
    const group = groupAt(index)
    return group ? { ...group, index, near: nearCards(group, view, keptIds) } : []
  })
}
