export interface CardSize {
  readonly width: number
  height: number
  /** Otherwise the height is an estimate. */
  isMeasured: boolean
}

/** The cards of a day, a week or a whole list. */
export interface SizedGroup<Item> {
  items: readonly Item[]
  sizes: readonly CardSize[]
}

export interface PlacingOptions {
  columns: number
  /** Pixels between two cards. */
  gap: number
  /** Pixels reserved above the cards of each group. */
  lead?: number
}

export interface PlacedGroup<Item> extends SizedGroup<Item> {
  columns: number
  /** Of its first cards, in pixels from the top of all groups. */
  top: number
  height: number
  /** The layout of a card, in pixels from the top of all groups. Later measurements do not change it. */
  edgesOf(index: number): { top: number; bottom: number }
}

export interface PlacedCards<Item> {
  groups: readonly SizedGroup<Item>[]
  /** Of all groups, in pixels. */
  height: number
  groupAt(index: number): PlacedGroup<Item> | undefined
}

/**
 * Puts card i of each group into column i mod n, below the last card there, so that the reading order is row by row.
 * This runs again for each card that is measured. Typed arrays keep ten thousand positions out of garbage collection,
 * which would interrupt scrolling.
 */
export function placeCards<Item>(
  groups: readonly SizedGroup<Item>[],
  { columns, gap, lead = 0 }: PlacingOptions,
): PlacedCards<Item> {
  /** For each group, the top of each card, then the top of the next card that each column would get. */
  const tops = new Float64Array(groups.reduce((sum, { sizes }) => sum + sizes.length + columns, 0))
  /** For each group, its first index in `tops` and the bottom of its longest column. */
  const firsts = new Uint32Array(groups.length)
  const ends = new Float64Array(groups.length)
  let next = 0
  let end = 0
  // Counted loops: before the JIT has optimised this function, iterators take three times as long.
  for (let index = 0; index < groups.length; index++) {
    const sizes = groups[index]?.sizes ?? []
    firsts[index] = next
    end += lead
    for (let column = 0; column < columns; column++) tops[next++] = end
    for (let card = 0; card < sizes.length; card++) {
      const bottom = (tops[next - columns] ?? 0) + (sizes[card]?.height ?? 0)
      tops[next++] = bottom + gap
      if (bottom > end) end = bottom
    }
    ends[index] = end
  }

  function groupAt(index: number): PlacedGroup<Item> | undefined {
    const group = groups[index]
    if (!group) return undefined
    const topOf = (card: number) => tops[(firsts[index] ?? 0) + card] ?? 0
    const edgesOf = (card: number) => ({ top: topOf(card), bottom: topOf(card + columns) - gap })
    return { ...group, columns, top: topOf(0), height: (ends[index] ?? 0) - topOf(0), edgesOf }
  }
  return { groups, height: end, groupAt }
}
