/** A card's place among the others of its group, in pixels from the top of them all. */
export interface CardPlace {
  column: number
  top: number
  height: number
}

export interface PlacedGroup<Item> {
  items: readonly Item[]
  places: CardPlace[]
  /** Where its first cards begin, from the top of all groups. */
  top: number
  height: number
}

export interface PlacingOptions<Item> {
  heightOf: (item: Item) => number
  columns: number
  /** Between two cards. */
  gap: number
  /** What stands above the cards of each group. */
  lead?: number
}

/** Puts card i of each group below the last one in column i mod n, so that people read from side to side. */
export function placeCards<Item>(
  groups: readonly (readonly Item[])[],
  { heightOf, columns, gap, lead = 0 }: PlacingOptions<Item>,
): PlacedGroup<Item>[] {
  let end = 0
  return groups.map((items) => {
    const top = end + lead
    const ends = new Array<number>(columns).fill(0)
    const places = items.map((item, index) => {
      const column = index % columns
      const place = { column, top: ends[column] ?? 0, height: heightOf(item) }
      ends[column] = place.top + place.height + gap
      return place
    })
    const height = Math.max(0, Math.max(...ends) - gap)
    end = top + height
    return { items, places, top, height }
  })
}

interface Identified {
  id: string
}

/** Where a card stands now, from the top of all groups; nothing when it is gone. */
function topOf(groups: readonly PlacedGroup<Identified>[], id: string): number | undefined {
  for (const { items, places, top } of groups) {
    const place = places[items.findIndex((item) => item.id === id)]
    if (place) return top + place.top
  }
  return undefined
}

/** How far the first card moved that somebody sees who has scrolled this far. */
export function readerShift(
  before: readonly PlacedGroup<Identified>[],
  now: readonly PlacedGroup<Identified>[],
  scrolled: number,
): number {
  for (const { items, places, top } of before) {
    for (const [index, place] of places.entries()) {
      const id = items[index]?.id
      if (id === undefined || top + place.top + place.height <= scrolled) continue
      const next = topOf(now, id)
      if (next !== undefined) return next - top - place.top
    }
  }
  return 0
}
