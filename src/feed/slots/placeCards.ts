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

export interface PlacedGroup<Item> extends SizedGroup<Item>, Pick<PlacingOptions, 'columns' | 'gap'> {
  /**
   * Where each card begins, in pixels from the top of the group, and then where one more would in each column. Plain
   * numbers: all are worked out again for each card that is measured.
   */
  tops: readonly number[]
  /** Where its first cards begin, from the top of all groups. */
  top: number
  height: number
}

/** Puts card i of each group below the last one in column i mod n, so that people read from side to side. */
export function placeCards<Item>(
  groups: readonly SizedGroup<Item>[],
  { columns, gap, lead = 0 }: PlacingOptions,
): PlacedGroup<Item>[] {
  let end = 0
  return groups.map(({ items, sizes }) => {
    const tops = new Array<number>(sizes.length + columns)
    let height = 0
    for (let index = 0; index < tops.length; index++) {
      const above = index < columns ? undefined : sizes[index - columns]
      const bottom = above ? (tops[index - columns] ?? 0) + above.height : 0
      tops[index] = above ? bottom + gap : 0
      if (bottom > height) height = bottom
    }
    const top = end + lead
    end = top + height
    return { items, sizes, columns, gap, tops, top, height }
  })
}

/** Where a card began and ended when its group was placed, in pixels from the top of all groups. */
export const edgesOf = ({ tops, top, columns, gap }: PlacedGroup<unknown>, index: number) => ({
  top: top + (tops[index] ?? 0),
  bottom: top + (tops[index + columns] ?? 0) - gap,
})

/** Where the longest column of a group ends, in pixels from the top of all groups. */
export const endOf = (group: PlacedGroup<unknown> | undefined) => (group ? group.top + group.height : 0)
