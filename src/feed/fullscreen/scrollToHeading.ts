import { mediaQuery } from '../../platform/mediaQuery.ts'
import { findScrollRegion } from './headingElements.ts'

const reducedMotion = mediaQuery('(prefers-reduced-motion: reduce)')

/** How many screens people can follow while the text rushes by. */
const followable = 2

/** Frames in which the text around the heading may still get its real height. */
const settling = 20

/**
 * Brings a heading to the top. Text out of sight has no height of its own until it comes near, so that its way there
 * grows and shrinks: the heading is held until all is in place.
 */
export function scrollToHeading(heading: HTMLElement) {
  const region = findScrollRegion()
  if (!region) return
  const distance = () => heading.getBoundingClientRect().top - region.getBoundingClientRect().top
  const isNear = Math.abs(distance()) < followable * region.clientHeight
  if (isNear && !reducedMotion.matches()) {
    heading.scrollIntoView({ behavior: 'smooth', block: 'start' })
    return
  }
  let frames = 0
  const hold = () => {
    heading.scrollIntoView({ behavior: 'instant', block: 'start' })
    frames += 1
    if (frames < settling) requestAnimationFrame(hold)
  }
  hold()
}
