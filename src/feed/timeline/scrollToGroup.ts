import { nearGroups } from '../slots/nearCards.ts'
import type { PlacedCards } from '../slots/placeCards.ts'
import { scrolledPast, scrollerOf } from '../slots/useFieldView.ts'
import { headingHeight } from './TimelineSection.tsx'

/** Scrolls a timeline to the heading of one of its groups. */
export function scrollToGroup(timeline: HTMLElement, cards: PlacedCards<{ id: string }>, index: number) {
  const area = scrollerOf(timeline)
  const top = cards.groupAt(index)?.top
  if (!area || top === undefined) return
  // With nothing of the card above it in sight: the list would hold that one still, and it may have yet to get its height.
  const goal = top - headingHeight + 1
  const start = scrolledPast(timeline, area)
  const way = { from: Math.min(start, goal), to: Math.max(start, goal) }
  // Cards that get their heights on a smooth way would move the goal.
  const isKnown = nearGroups(cards, way).every(({ near, sizes }) =>
    near.every((card) => sizes[card]?.isMeasured),
  )
  area.scrollBy({ top: goal - start, behavior: isKnown ? 'smooth' : 'instant' })
}
