import { holdInSight } from '../../editor/holdInSight.ts'
import { mediaQuery } from '../../platform/mediaQuery.ts'
import { findScrollRegion } from './headingElements.ts'

const reducedMotion = mediaQuery('(prefers-reduced-motion: reduce)')

/** How many screens people can follow while the text rushes by. */
const followable = 2

/** Brings a heading to the top. */
export function scrollToHeading(heading: HTMLElement) {
  const region = findScrollRegion()
  if (!region) return
  const distance = heading.getBoundingClientRect().top - region.getBoundingClientRect().top
  const isNear = Math.abs(distance) < followable * region.clientHeight
  if (isNear && !reducedMotion.matches()) heading.scrollIntoView({ behavior: 'smooth', block: 'start' })
  else holdInSight(() => heading, 'start')
}
