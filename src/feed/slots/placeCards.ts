export interface CardSize {
  readonly width: number
  height: number
  /** Until then its height is a guess. */
  isMeasured: boolean
}

/** The cards of a day, a week or a whole list. */
export interface SizedGroup<Item> {
  items: readonly Item[]
  sizes: readonly CardSize[]
}

export interface PlacingOptions {
  columns: number
  /** Between two cards. */
  gap: number
  /** What stands above the cards of each group. */
  lead?: number
}

export interface PlacedGroup<Item> extends SizedGroup<Item> {
  columns: number
  /** Where its first cards begin, in pixels from the top of all groups. */
  top: number
  height: number
  /** Where one of its cards began and ended when it was placed, in pixels from the top of all groups. */
  edgesOf(index: number): { top: number; bottom: number }
}

export interface PlacedCards<Item> {
  groups: readonly SizedGroup<Item>[]
  /** Pixels of all groups. */
  height: number
  groupAt(index: number): PlacedGroup<Item> | undefined
}

/**
 * Puts card i of each group below the last one in column i mod n, so that people read from side to side. It runs again
 * for each card that is measured, and keeps bare numbers alone, outside the memory that the browser tidies: that of ten
 * thousand cards would soon be full again, and the scrolling stops meanwhile.
 */
export function placeCards<Item>(
  groups: readonly SizedGroup<Item>[],
  { columns, gap, lead = 0 }: PlacingOptions,
): PlacedCards<Item> {
  /** Group after group: where each card begins, and then where one more would in each column. */
  const tops = new Float64Array(groups.reduce((sum, { sizes }) => sum + sizes.length + columns, 0))
  /** Of each group: where it begins in `tops`, and the pixel at which its longest column ends. */
  const firsts = new Uint32Array(groups.length)
  const ends = new Float64Array(groups.length)
  let next = 0
  let end = 0
  // Counted loops: the first cards of a list are placed before the browser has compiled this, and others take three
  // times as long then.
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
