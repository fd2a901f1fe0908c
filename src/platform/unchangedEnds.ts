interface Sequence<Item> {
  readonly length: number
  readonly [index: number]: Item
  at: (index: number) => Item | undefined
}

/** How many items two texts or lists have in common at their start, and how many at their end. */
export function unchangedEnds<Item>(
  before: Sequence<Item>,
  after: Sequence<Item>,
  isSame = (one?: Item, other?: Item) => one === other,
) {
  const length = Math.min(before.length, after.length)
  let start = 0
  while (start < length && isSame(before[start], after[start])) start++
  let end = 0
  while (end < length - start && isSame(before.at(-1 - end), after.at(-1 - end))) end++
  return { start, end }
}
