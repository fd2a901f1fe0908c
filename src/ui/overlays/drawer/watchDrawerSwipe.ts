import { phonePlatform } from '../../../platform/phoneShell.ts'
import type { AnimatedNumber } from '../motion/AnimatedNumber.ts'
import { addPlace, type FingerPlace, fingerSpeed } from '../motion/fingerSpeed.ts'
import { drawerWidth, endsOpen, swipeAxis } from './drawerSwipe.ts'

interface Swipe {
  wasOpen: boolean
  finger: number
  element: Element
  x: number
  y: number
  width: number
  axis: ReturnType<typeof swipeAxis>
  places: FingerPlace[]
}

interface SwipeOptions {
  isOpen: () => boolean
  /** The drawer's selector: over a dialog only a swipe that begins in there counts. */
  surface: string
  offset: AnimatedNumber
  /** The drawer follows the finger, or does so no longer. */
  dragged: (isDragging: boolean) => void
  /** The finger is gone: the drawer belongs into this state, and moves there at this speed (px/ms). */
  ended: (isOpen: boolean, speed: number) => void
}

/** The browser's click after a swipe, which nobody meant, comes within this time. */
const unmeantClicks = 350

/** Lets a finger move the drawer, wherever on the page it swipes. Answers the function that ends this. */
export function watchDrawerSwipe({ isOpen, surface, offset, dragged, ended }: SwipeOptions): () => void {
  let swipe: Swipe | undefined
  let unmeant: { element: Element; until: number } | undefined

  const end = (nextOpen = isOpen(), speed = 0) => {
    swipe = undefined
    dragged(false)
    ended(nextOpen, speed)
  }
  const fingerOf = (touches: TouchList) => [...touches].find(({ identifier }) => identifier === swipe?.finger)
  const placeOf = ({ width, wasOpen }: Swipe, travel: number) =>
    Math.min(Math.max((wasOpen ? width : 0) + travel, 0), width)

  const onStart = (event: TouchEvent) => {
    if (swipe) end()
    const [touch, another] = event.touches
    if (!touch || another || !(event.target instanceof Element)) return
    if (!mayBeginSwipe(event.target, touch.clientX, isOpen(), surface)) return
    offset.stop()
    swipe = {
      wasOpen: isOpen(),
      finger: touch.identifier,
      element: event.target,
      x: touch.clientX,
      y: touch.clientY,
      width: drawerWidth(window.innerWidth),
      axis: 'pending',
      places: [{ place: touch.clientX, time: event.timeStamp }],
    }
  }

  const onMove = (event: TouchEvent) => {
    if (!swipe) return
    if (event.touches.length !== 1) {
      end()
      return
    }
    const touch = fingerOf(event.changedTouches)
    if (!touch) return
    const travel = touch.clientX - swipe.x
    if (swipe.axis === 'pending') {
      swipe.axis = swipeAxis(travel, touch.clientY - swipe.y, swipe.wasOpen)
      if (swipe.axis === 'horizontal') dragged(true)
    }
    if (swipe.axis !== 'horizontal') return
    if (event.cancelable) event.preventDefault()
    swipe.places = addPlace(swipe.places, { place: touch.clientX, time: event.timeStamp })
    offset.set(placeOf(swipe, travel))
  }

  const onEnd = (event: TouchEvent) => {
    const touch = fingerOf(event.changedTouches)
    if (!swipe || !touch || event.touches.length > 0) return
    if (swipe.axis !== 'horizontal') {
      end()
      return
    }
    unmeant = { element: swipe.element, until: event.timeStamp + unmeantClicks }
    const speed = fingerSpeed(addPlace(swipe.places, { place: touch.clientX, time: event.timeStamp }))
    const share = placeOf(swipe, touch.clientX - swipe.x) / swipe.width
    end(endsOpen(swipe.wasOpen, share, speed), speed)
  }

  const onClick = (event: MouseEvent) => {
    if (!unmeant || event.target !== unmeant.element || event.timeStamp > unmeant.until) return
    event.stopPropagation()
    event.preventDefault()
  }

  const listening = new AbortController()
  const { signal } = listening
  document.addEventListener('touchstart', onStart, { passive: true, signal })
  document.addEventListener('touchmove', onMove, { passive: false, signal })
  document.addEventListener('touchend', onEnd, { passive: true, signal })
  document.addEventListener('touchcancel', () => swipe && end(), { passive: true, signal })
  document.addEventListener('click', onClick, { capture: true, signal })
  return () => {
    // The finger's end will not be heard any more: the drawer would stay half way, over a page that takes no touch.
    if (swipe) end()
    listening.abort()
  }
}

/** What answers a finger by itself. The dimmed page beside the drawer only closes it: there a swipe may begin. */
const ownGestures = `input, textarea, select, button:not([data-drawer-scrim]), a, [role="button"], [role="slider"],
  [contenteditable="true"], [data-no-sidebar-swipe]`

const modals = '.panel, [aria-modal="true"]'

/** Pixels at the screen's edge, which belong to the system's own way back. */
const systemEdge = 28

/** More than rounding makes of content that fits. */
const tolerance = 2

function scrollsSideways(element: Element): boolean {
  for (let part: Element | null = element; part; part = part === document.body ? null : part.parentElement) {
    const overflows = part.scrollWidth - part.clientWidth > tolerance
    if (overflows && ['auto', 'scroll'].includes(getComputedStyle(part).overflowX)) return true
  }
  return false
}

/** Whether a finger that touches the element at `x` may move the drawer, which has the selector `surface`. */
function mayBeginSwipe(element: Element, x: number, isOpen: boolean, surface: string): boolean {
  if (element.closest(ownGestures)) return false
  if (document.querySelector(modals) && !element.closest(`${surface}, [data-drawer-scrim]`)) return false
  if (phonePlatform() === 'ios' && !isOpen && x <= systemEdge) return false
  return !scrollsSideways(element)
}
