import { clamp } from '../../platform/clamp.ts'
import { nearGroups } from './nearCards.ts'
import type { CardSize, PlacedCards } from './placeCards.ts'

type Cards = PlacedCards<{ id: string }>

/**
 * Compensates for the growth of a card above the viewport by shrinking estimated heights above it, so that nothing
 * visible moves. Scrolling by the difference instead would make the other columns jump, stop momentum scrolling and
 * repaint every card.
 */
export function makeRoom({ groups, groupAt }: Cards, size: CardSize, growth: number, scrolled: number) {
  const ownIndex = groups.findIndex(({ sizes }) => sizes.includes(size))
  const own = groupAt(ownIndex)
  if (!own) return
  const { sizes, columns, edgesOf } = own
  const card = sizes.indexOf(size)
  if (edgesOf(card).bottom > scrolled) return
  const sizesAbove = function* (column: number, end = sizes.length) {
    for (let index = column; index < end && edgesOf(index).bottom <= scrolled; index += columns)
      yield sizes[index]
  }

  let rest = growth
  // A group is as high as its longest column: only with a single column do all heights above count.
  for (let index = 0; columns === 1 && index < ownIndex && rest !== 0; index++) {
    rest = shrinkEstimates(groups[index]?.sizes ?? [], rest)
  }
  rest = shrinkEstimates(sizesAbove(card % columns, card), rest)
  // No estimates are left in this column. Move the others by the same distance, and `readerShift` scrolls by it.
  for (let column = 0; column < columns && rest !== 0; column++) {
    if (column !== card % columns) shrinkEstimates(sizesAbove(column), -rest)
  }
}

/** The range in which an estimated height is still plausible, in pixels. */
const minEstimate = 100
const maxEstimate = 400

/** Shrinks the estimated heights by this many pixels in total; negative ones grow them. Returns the remainder. */
function shrinkEstimates(sizes: Iterable<CardSize | undefined>, pixels: number): number {
  let rest = pixels
  for (const size of sizes) {
    if (rest === 0) break
    if (!size || size.isMeasured) continue
    const { height } = size
    size.height = clamp(height - rest, Math.min(height, minEstimate), Math.max(height, maxEstimate))
    rest -= height - size.height
  }
  return rest
}

/** More than any viewport shows, in pixels. */
const maxViewport = 2000

/** Returns how far the first visible card has moved that still has one of its neighbours. */
export function readerShift(before: Cards, now: Cards, scrolled: number): number {
  const view = { from: scrolled, to: scrolled + maxViewport }
  const visible = nearGroups(before, view).flatMap(({ index: group, near }) =>
    near.map((index) => ({ group, index })),
  )
  for (const former of visible) {
    const place = placeOf(now, idAt(before, former), former)
    if (!place) continue
    // A note that was pinned or re-dated is no anchor: keep the scroll position instead.
    const old = neighbours(before, former)
    const isAnchor = neighbours(now, place).some((item, side) => item?.id === old[side]?.id)
    if (isAnchor) return topAt(now, place) - topAt(before, former)
  }
  return 0
}

interface Place {
  group: number
  index: number
}

const idAt = ({ groups }: Cards, { group, index }: Place) => groups[group]?.items[index]?.id

/** Checks the former place first: most cards have not moved. */
function placeOf(cards: Cards, id: string | undefined, former: Place): Place | undefined {
  if (idAt(cards, former) === id) return former
  for (const [group, { items }] of cards.groups.entries()) {
    const index = items.findIndex((item) => item.id === id)
    if (index >= 0) return { group, index }
  }
  return undefined
}

function neighbours({ groups }: Cards, { group, index }: Place) {
  const items = groups[group]?.items ?? []
  return [
    items[index - 1] ?? groups[group - 1]?.items.at(-1),
    items[index + 1] ?? groups[group + 1]?.items[0],
  ]
}

const topAt = ({ groupAt }: Cards, { group, index }: Place) => groupAt(group)?.edgesOf(index).top ?? 0
