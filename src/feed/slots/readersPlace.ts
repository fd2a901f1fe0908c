import { clamp } from '../view/clamp.ts'
import { nearCards, nearGroups } from './nearCards.ts'
import { type CardSize, edgesOf, type PlacedGroup } from './placeCards.ts'

type Groups = readonly PlacedGroup<{ id: string }>[]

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
export function makeRoom(groups: Groups, size: CardSize, growth: number, scrolled: number) {
  const own = groups.find(({ sizes }) => sizes.includes(size))
  if (!own) return
  const { sizes, columns } = own
  const place = sizes.indexOf(size)
  if (edgesOf(own, place).bottom > scrolled) return
  const passedIn = function* (column: number, end = sizes.length) {
    for (let index = column; index < end && edgesOf(own, index).bottom <= scrolled; index += columns)
      yield sizes[index]
  }

  let rest = growth
  // Groups end with their longest column: only where there is one does a card of an earlier group move the later ones.
  if (columns === 1) for (const group of groups.slice(0, groups.indexOf(own))) rest = take(group.sizes, rest)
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

const idAt = (groups: Groups, { group, index }: Place) => groups[group]?.items[index]?.id

/** Most cards are where they were. */
function placeOf(groups: Groups, id: string | undefined, former: Place): Place | undefined {
  if (idAt(groups, former) === id) return former
  for (const [group, { items }] of groups.entries()) {
    const index = items.findIndex((item) => item.id === id)
    if (index >= 0) return { group, index }
  }
  return undefined
}

function neighbours(groups: Groups, { group, index }: Place) {
  const items = groups[group]?.items ?? []
  return [
    items[index - 1] ?? groups[group - 1]?.items.at(-1),
    items[index + 1] ?? groups[group + 1]?.items[0],
  ]
}

const topAt = (groups: Groups, { group, index }: Place) => {
  const own = groups[group]
  return own ? edgesOf(own, index).top : 0
}

/** More than anybody sees of a list at once, in pixels. */
const screen = 2000

/** How far the first card moved that somebody sees who has scrolled this far, of those that have kept a neighbour. */
export function readerShift(before: Groups, now: Groups, scrolled: number): number {
  const view = { from: scrolled, to: scrolled + screen }
  const seen = nearGroups(before, view).flatMap((group) => {
    const own = before[group]
    return own ? nearCards(own, view).map((index) => ({ group, index })) : []
  })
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
