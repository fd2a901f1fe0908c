import { scrollerOf } from './blockElements.ts'

const zone = 100
const topSpeed = 25

/** Scrolls while something is dragged near the upper or lower edge, faster the nearer it is. */
export function scrollNearEdge(element: Element) {
  const scroller = scrollerOf(element)
  let speed = 0
  let frame = 0
  const step = () => {
    scroller.scrollTop += speed
    frame = speed === 0 ? 0 : requestAnimationFrame(step)
  }
  return {
    /** To be called with each position of the pointer. */
    move(y: number) {
      const isPage = scroller === document.scrollingElement
      const { top, bottom } = isPage
        ? { top: 0, bottom: window.innerHeight }
        : scroller.getBoundingClientRect()
      const above = Math.max(top + zone - y, 0)
      const below = Math.max(y - (bottom - zone), 0)
      speed = Math.round((Math.min(below, zone) - Math.min(above, zone)) * (topSpeed / zone))
      if (speed !== 0 && frame === 0) frame = requestAnimationFrame(step)
    },
    stop() {
      speed = 0
      cancelAnimationFrame(frame)
      frame = 0
    },
  }
}
