import { scrolledPast, scrollerOf } from '../slots/useFieldView.ts'
import { headingHeight } from './TimelineSection.tsx'
import { sectionId } from './useActiveGroup.ts'

/** Scrolls to the group whose cards begin `top` pixels down the timeline. */
export function scrollToGroup(timeline: HTMLElement, key: string, top: number) {
  const section = document.getElementById(sectionId(key))
  if (section) return section.scrollIntoView({ behavior: 'smooth', block: 'start' })
  // It is far. The cards on a smooth way there would be measured one by one, and move the goal.
  const area = scrollerOf(timeline)
  // With nothing of the card above it in sight: the list would hold that one still, and it has yet to get its height.
  const goal = top - headingHeight + 1
  area?.scrollBy({ top: goal - scrolledPast(timeline, area), behavior: 'instant' })
}
