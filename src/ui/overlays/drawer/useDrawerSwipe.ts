import { useEffect, useEffectEvent, useState } from 'react'
import { clamp } from '../../../platform/clamp.ts'
import { inlinePosition } from '../../../platform/inlinePosition.ts'
import { phonePlatform } from '../../../platform/phoneShell.ts'
import { scrollsHorizontally } from '../../scrollsHorizontally.ts'
import { useReducedMotionSnapshot } from '../../useReducedMotionSnapshot.ts'
import { type AnimatedNumber, useAnimatedNumber } from '../motion/AnimatedNumber.ts'
import { motionTransition } from '../motion/motionTransition.ts'
import { addSample, type TouchSample, touchVelocity } from '../motion/touchVelocity.ts'
import { drawerWidth, endsOpen, swipeAxis } from './drawerSwipe.ts'

interface DrawerSwipeOptions {
  enabled: boolean
  open: boolean
  onChange: (open: boolean) => void
  /** The visible width of the drawer in pixels. */
  offset?: AnimatedNumber
  /** The drawer's selector: while a dialog is open, only swipes inside the drawer count. */
  surface?: string
}

const openOffset = () => drawerWidth(window.innerWidth)

/** Animates the drawer's offset when `open` changes, and lets people swipe it. */
export function useDrawerSwipe({
  enabled,
  open,
  onChange,
  offset: givenOffset,
  surface = '[data-mobile-sidebar]',
}: DrawerSwipeOptions): { dragging: boolean } {
  const [dragging, setDragging] = useState(false)
  const ownOffset = useAnimatedNumber()
  const offset = givenOffset ?? ownOffset
  const reducedMotion = useReducedMotionSnapshot()

  const moveTo = useEffectEvent((isOpen: boolean, velocity = 0) => {
    const target = isOpen ? openOffset() : 0
    void offset.animateTo(target, motionTransition('gesture', { velocity, reducedMotion }))
  })

  useEffect(() => {
    // After a swipe the animation is already running, with the finger's velocity.
    if (offset.destination !== (open ? openOffset() : 0)) moveTo(open)
    if (!open) return
    const fit = () => offset.set(openOffset())
    window.addEventListener('resize', fit)
    return () => window.removeEventListener('resize', fit)
  }, [open, offset])

  const isOpen = useEffectEvent(() => open)
  const onEnd = useEffectEvent((nextOpen: boolean, velocity: number) => {
    moveTo(nextOpen, velocity * 1000)
    if (nextOpen !== open) onChange(nextOpen)
  })
  useEffect(() => {
    if (enabled) return watchDrawerSwipe({ isOpen, surface, offset, onDragChange: setDragging, onEnd })
  }, [enabled, surface, offset])

  return { dragging }
}

interface Swipe {
  wasOpen: boolean
  touchId: number
  element: Element
  x: number
  y: number
  width: number
  axis: ReturnType<typeof swipeAxis>
  samples: TouchSample[]
}

interface SwipeOptions {
  isOpen: () => boolean
  surface: string
  offset: AnimatedNumber
  /** The drawer starts or stops following the finger. */
  onDragChange: (isDragging: boolean) => void
  /** Called with the resulting state and the finger's velocity in pixels per millisecond. */
  onEnd: (isOpen: boolean, velocity: number) => void
}

/** Milliseconds after a swipe in which the browser's click on the swiped element is ignored. */
const ghostClickTime = 350

/** Moves the drawer with a finger, wherever on the page it swipes. Returns a cleanup function. */
function watchDrawerSwipe({ isOpen, surface, offset, onDragChange, onEnd }: SwipeOptions): () => void {
  let swipe: Swipe | undefined
  let ghostClick: { element: Element; until: number } | undefined

  const end = (nextOpen = isOpen(), velocity = 0) => {
    swipe = undefined
    onDragChange(false)
    onEnd(nextOpen, velocity)
  }
  const findTouch = (touches: TouchList) =>
    [...touches].find(({ identifier }) => identifier === swipe?.touchId)
  const offsetAt = ({ width, wasOpen }: Swipe, travel: number) =>
    clamp((wasOpen ? width : 0) + travel, 0, width)

  const onTouchStart = (event: TouchEvent) => {
    if (swipe) end()
    const [touch, another] = event.touches
    if (!touch || another || !(event.target instanceof Element)) return
    if (!canStartSwipe(event.target, inlinePosition(touch.clientX), isOpen(), surface)) return
    offset.stop()
    swipe = {
      wasOpen: isOpen(),
      touchId: touch.identifier,
      element: event.target,
      x: inlinePosition(touch.clientX),
      y: touch.clientY,
      width: drawerWidth(window.innerWidth),
      axis: 'pending',
      samples: [{ position: inlinePosition(touch.clientX), time: event.timeStamp }],
    }
  }

  const onTouchMove = (event: TouchEvent) => {
    if (!swipe) return
    if (event.touches.length !== 1) {
      end()
      return
    }
    const touch = findTouch(event.changedTouches)
    if (!touch) return
    const travel = inlinePosition(touch.clientX) - swipe.x
    if (swipe.axis === 'pending') {
      // A file or folder that rested under the finger moves with it.
      swipe.axis = event.defaultPrevented
        ? 'cancelled'
        : swipeAxis(travel, touch.clientY - swipe.y, swipe.wasOpen)
      if (swipe.axis === 'horizontal') onDragChange(true)
    }
    if (swipe.axis !== 'horizontal') return
    if (event.cancelable) event.preventDefault()
    swipe.samples = addSample(swipe.samples, {
      position: inlinePosition(touch.clientX),
      time: event.timeStamp,
    })
    offset.set(offsetAt(swipe, travel))
  }

  const onTouchEnd = (event: TouchEvent) => {
    const touch = findTouch(event.changedTouches)
    if (!swipe || !touch || event.touches.length > 0) return
    if (swipe.axis !== 'horizontal') {
      end()
      return
    }
    ghostClick = { element: swipe.element, until: event.timeStamp + ghostClickTime }
    const samples = addSample(swipe.samples, {
      position: inlinePosition(touch.clientX),
      time: event.timeStamp,
    })
    const velocity = touchVelocity(samples)
    const share = offsetAt(swipe, inlinePosition(touch.clientX) - swipe.x) / swipe.width
    end(endsOpen(swipe.wasOpen, share, velocity), velocity)
  }

  const onClick = (event: MouseEvent) => {
    if (!ghostClick || event.target !== ghostClick.element || event.timeStamp > ghostClick.until) return
    event.stopPropagation()
    event.preventDefault()
  }

  const controller = new AbortController()
  const { signal } = controller
  document.addEventListener('touchstart', onTouchStart, { passive: true, signal })
  document.addEventListener('touchmove', onTouchMove, { passive: false, signal })
  document.addEventListener('touchend', onTouchEnd, { passive: true, signal })
  document.addEventListener('touchcancel', () => swipe && end(), { passive: true, signal })
  document.addEventListener('click', onClick, { capture: true, signal })
  return () => {
    // Without its `touchend` the drawer would stay half open.
    if (swipe) end()
    controller.abort()
  }
}

/** Elements that handle touches themselves. On the scrim a swipe may start: it closes the drawer. */
const ownGestures = `input, textarea, select, button:not([data-drawer-scrim]), a, [role="button"], [role="slider"],
  [contenteditable="true"], [data-no-sidebar-swipe]`

const modals = '.panel, [aria-modal="true"]'

/** The width of the screen edge that the system's back gesture uses, in pixels. */
const systemEdge = 28

/** Whether a touch on the element at `x` may move the drawer, which has the selector `surface`. */
function canStartSwipe(element: Element, x: number, isOpen: boolean, surface: string): boolean {
  if (element.closest(ownGestures)) return false
  if (document.querySelector(modals) && !element.closest(`${surface}, [data-drawer-scrim]`)) return false
  if (phonePlatform() === 'ios' && !isOpen && x <= systemEdge) return false
  return !scrollsHorizontally(element)
}
