import { clamp } from '../view/clamp.ts'
import { nearCards, nearGroups } from './nearCards.ts'
import { type CardSize, edgesOf, type PlacedGroup } from './placeCards.ts'

type Groups = readonly PlacedGroup<{ id: string }>[]

/** Pixels between which a guess is still worth something. */
const lowest = 100
const highest = 400

/** The sizes above a card in its column, the furthest first; none unless the reader has scrolled past the card. */
function* sizesAbove(groups: Groups, size: CardSize, scrolled: number) {
  const own = groups.find(({ sizes }) => sizes.includes(size))
  if (!own) return
  const place = own.sizes.indexOf(size)
  if (edgesOf(own, place).bottom > scrolled) return
  // Groups end with their longest column: only where there is one does a card of an earlier group move the later ones.
  if (own.columns === 1) for (const { sizes } of groups.slice(0, groups.indexOf(own))) yield* sizes
  for (let index = place % own.columns; index < place; index += own.columns) yield own.sizes[index]
}

/**
 * Takes the room that a card above the reader needs from those far above it whose heights are only guessed. So nothing
 * on screen moves. To scroll by as much instead would hold one column still while the others jump, end the swing of a
 * finger, and have every card painted again.
 */
export function makeRoom(groups: Groups, size: CardSize, growth: number, scrolled: number) {
  let rest = growth
  for (const other of sizesAbove(groups, size, scrolled)) {
    if (!other || other.isMeasured) continue
    const { height } = other
    other.height = clamp(height - rest, Math.min(height, lowest), Math.max(height, highest))
    rest -= height - other.height
    if (rest === 0) return
  }
}

/** Where a card stands now, from the top of all groups; nothing when it is gone. Most are where they were. */
function topOf(groups: Groups, id: string, formerIndex: number): number | undefined {
  const same = groups.find(({ items }) => items[formerIndex]?.id === id)
  if (same) return edgesOf(same, formerIndex).top
  for (const group of groups) {
    const index = group.items.findIndex((item) => item.id === id)
    if (index >= 0) return edgesOf(group, index).top
  }
  return undefined
}

/** More than anybody sees of a list at once, in pixels. */
const screen = 2000

/** How far the first card moved that somebody sees who has scrolled this far. */
export function readerShift(before: Groups, now: Groups, scrolled: number): number {
  const view = { from: scrolled, to: scrolled + screen }
  for (const group of nearGroups(before, view).flatMap((index) => before[index] ?? [])) {
    for (const index of nearCards(group, view)) {
      const top = topOf(now, group.items[index]?.id ?? '', index)
      if (top !== undefined) return top - edgesOf(group, index).top
    }
  }
  return 0
}
