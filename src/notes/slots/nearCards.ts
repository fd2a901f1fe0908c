import type { PlacedCards, PlacedGroup } from './placeCards.ts'

/** A range of the card field, in pixels from its top. */
export interface FieldView {
  from: number
  to: number
}

export interface NearGroup<Item> extends PlacedGroup<Item> {
  /** Its position among all groups. */
  index: number
  /** The indexes of its cards that are in the view or must stay mounted. */
  near: number[]
}

/** The groups that overlap the view or have a card that must stay mounted. A timeline has thousands of groups. */
export function nearGroups<Item extends { id: string }>(
  { groups, groupAt }: PlacedCards<Item>,
  view: FieldView,
  keptIds: readonly string[] = [],
): NearGroup<Item>[] {
  const first = firstIndex(groups.length, (index) => endOf(groupAt(index)) > view.from)
  const end = firstIndex(groups.length, (index) => (groupAt(index)?.top ?? 0) >= view.to)
  const kept = keptIds.map((id) => groups.findIndex(({ items }) => items.some((item) => item.id === id)))
  return sortedIndexes([...range(first, end), ...kept]).flatMap((index) => {
    const group = groupAt(index)
    return group ? { ...group, index, near: nearCards(group, view, keptIds) } : []
  })
}

const endOf = (group: PlacedGroup<unknown> | undefined) => (group ? group.top + group.height : 0)

/** The indexes of the cards in the view and of those that must stay mounted. Scanning all cards would be too slow. */
function nearCards(
  group: PlacedGroup<{ id: string }>,
  view: FieldView,
  keptIds: readonly string[],
): number[] {
  const { items, columns } = group
  const kept = keptIds.map((id) => items.findIndex((item) => item.id === id))
  // Columns have different heights, so the rows in the view differ too.
  const visible = range(0, columns).map((column) => nearInColumn(group, column, view))
  return sortedIndexes([...visible.flat(), ...kept])
}

/** The indexes of a column's cards that overlap the view. */
function nearInColumn(group: PlacedGroup<unknown>, column: number, { from, to }: FieldView) {
  const { items, columns, edgesOf } = group
  const length = Math.ceil((items.length - column) / columns)
  const indexOf = (row: number) => column + row * columns
  const first = firstIndex(length, (row) => edgesOf(indexOf(row)).bottom > from)
  const end = firstIndex(length, (row) => edgesOf(indexOf(row)).top >= to)
  return range(first, end).map(indexOf)
}

/** Binary search: the first index for which the condition holds, given that it holds for all later ones; else `end`. */
function firstIndex(end: number, holds: (index: number) => boolean): number {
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

/** Sorts, and drops duplicates and the -1 of ids that were not found. */
const sortedIndexes = (indexes: number[]) =>
  [...new Set(indexes)].filter((index) => index >= 0).sort((a, b) => a - b)
