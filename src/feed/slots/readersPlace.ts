import { clamp } from '../view/clamp.ts'
import { nearGroups } from './nearCards.ts'
import type { CardSize, PlacedCards } from './placeCards.ts'

type Cards = PlacedCards<{ id: string }>

/** Pixels between which a guess is still worth something. */
const lowest = 100
const highest = 400

/** Takes pixels from the guessed heights among these, or gives them some. Answers how many are left. */
function take(sizes: Iterable<CardSize | undefined>, pixels: number): number {
  let rest = pixels
  for (const size of sizes) {
    if (rest === 0) break
    if (!size || size.isMeasured) continue
    const { height } = size
    size.height = clamp(height - rest, Math.min(height, lowest), Math.max(height, highest))
    rest -= height - size.height
  }
  return rest
}

/**
 * Takes the room that a card above the reader needs from those far above it whose heights are only guessed. So nothing
 * on screen moves. To scroll by as much instead would hold one column still while the others jump, end the swing of a
 * finger, and have every card painted again.
 */
export function makeRoom({ groups, groupAt }: Cards, size: CardSize, growth: number, scrolled: number) {
  const ownIndex = groups.findIndex(({ sizes }) => sizes.includes(size))
  const own = groupAt(ownIndex)
  if (!own) return
  const { sizes, columns, edgesOf } = own
  const place = sizes.indexOf(size)
  if (edgesOf(place).bottom > scrolled) return
  const passedIn = function* (column: number, end = sizes.length) {
    for (let index = column; index < end && edgesOf(index).bottom <= scrolled; index += columns)
      yield sizes[index]
  }

  let rest = growth
  // Groups end with their longest column: only where there is one does a card of an earlier group move the later ones.
  for (let index = 0; columns === 1 && index < ownIndex && rest !== 0; index++) {
    rest = take(groups[index]?.sizes ?? [], rest)
  }
  rest = take(passedIn(place % columns, place), rest)
  // Its own column has no more to give. The others move as far as it does, and the list scrolls with all of them.
  for (let column = 0; column < columns && rest !== 0; column++) {
    if (column !== place % columns) take(passedIn(column), -rest)
  }
}

interface Place {
  group: number
  index: number
}

const idAt = ({ groups }: Cards, { group, index }: Place) => groups[group]?.items[index]?.id

/** Most cards are where they were. */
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

/** More than anybody sees of a list at once, in pixels. */
const screen = 2000

/** How far the first card moved that somebody sees who has scrolled this far, of those that have kept a neighbour. */
export function readerShift(before: Cards, now: Cards, scrolled: number): number {
  const view = { from: scrolled, to: scrolled + screen }
  const seen = nearGroups(before, view).flatMap(({ index: group, near }) =>
    near.map((index) => ({ group, index })),
  )
  for (const former of seen) {
    const place = placeOf(now, idAt(before, former), former)
    if (!place) continue
    // Who pins a note or gives it another date reads on, and does not want to go with it.
    const old = neighbours(before, former)
    const hasStayed = neighbours(now, place).some((item, side) => item?.id === old[side]?.id)
    if (hasStayed) return topAt(now, place) - topAt(before, former)
  }
  return 0
}
