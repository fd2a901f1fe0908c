export interface Point {
  /** Pixels from the left edge of the window. */
  x: number
  y: number
}

export interface PressRules {
  /** Pixels that a mouse or pen moves before the press becomes a drag. */
  distance: number
  /** Milliseconds that a finger rests before it drags. If it moves earlier, it scrolls the page. */
  rest: number
  /** Pixels that a resting finger may move. */
  tolerance: number
}

/**
 * - `click`: released before it became a drag.
 * - `rest`: a finger that rested and was lifted in place, which opens a menu.
 * - `drag`: dropped.
 * - `cancel`: the page scrolled, or Escape was pressed.
 */
export type PressEnd = 'click' | 'rest' | 'drag' | 'cancel'

interface PressListener {
  /** The press has become a drag. */
  onStart?: () => void
  onMove?: (point: Point) => void
  onEnd?: (end: PressEnd, point: Point) => void
}

/** A second tap within this many milliseconds belongs to a double tap. */
export const doubleTapTime = 350
/** And within this distance, in pixels. */
export const doubleTapDistance = 30

const usual: PressRules = { distance: 5, rest: 350, tolerance: 10 }

const pointOf = ({ clientX, clientY }: PointerEvent): Point => ({ x: clientX, y: clientY })

/**
 * Follows a press from its `pointerdown` to its end, and swallows the click that follows a drag. Returns a cleanup
 * function that ends it without a callback.
 */
export function trackPress(
  press: PointerEvent,
  { onStart, onMove, onEnd }: PressListener,
  { distance, rest, tolerance }: PressRules = usual,
): () => void {
  const isTouch = press.pointerType === 'touch'
  const origin = pointOf(press)
  const controller = new AbortController()
  let point = origin
  let hasStarted = false
  let hasMoved = false

  const start = () => {
    hasStarted = true
    onStart?.()
  }
  const timer = isTouch ? setTimeout(start, rest) : undefined
  const stop = () => {
    clearTimeout(timer)
    controller.abort()
  }
  const end = (how: PressEnd) => {
    stop()
    onEnd?.(how, point)
  }

  function move(event: PointerEvent) {
    point = pointOf(event)
    const moved = Math.hypot(point.x - origin.x, point.y - origin.y)
    if (!hasStarted) {
      if (isTouch && moved > tolerance) return end('cancel')
      if (isTouch || moved <= distance) return
      start()
    }
    hasMoved ||= moved > (isTouch ? tolerance : distance)
    if (!hasMoved) return
    event.preventDefault()
    onMove?.(point)
  }

  function release(event: PointerEvent) {
    point = pointOf(event)
    if (!hasStarted) return end('click')
    suppressClick()
    end(hasMoved ? 'drag' : 'rest')
  }

  const on = <Type extends keyof WindowEventMap>(
    type: Type,
    listener: (event: WindowEventMap[Type]) => void,
  ) => window.addEventListener(type, listener, { capture: true, passive: false, signal: controller.signal })
  const ofPointer = (listener: (event: PointerEvent) => void) => (event: PointerEvent) => {
    if (event.pointerId === press.pointerId) listener(event)
  }
  on('pointermove', ofPointer(move))
  on('pointerup', ofPointer(release))
  on(
    'pointercancel',
    ofPointer(() => end('cancel')),
  )
  on('keydown', ({ key }) => {
    if (key !== 'Escape' || !hasStarted) return
    end('cancel')
    // The button is still down, and letting go would be a click.
    window.addEventListener('pointerup', suppressClick, { capture: true, once: true })
  })
  // A drag must not scroll the page. The browser only asks if a listener was there when the touch began.
  on('touchmove', (event) => {
    if (hasStarted && event.cancelable) event.preventDefault()
  })
  return stop
}

/** Ignores the click that follows a drag: it would select or open what is under the pointer. */
export function suppressClick() {
  const controller = new AbortController()
  const options = { capture: true, passive: false, signal: controller.signal }
  const suppress = (event: Event) => {
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener('click', suppress, options)
  // A prevented `touchend` has no click.
  window.addEventListener('touchend', (event) => event.cancelable && event.preventDefault(), options)
  setTimeout(() => controller.abort())
}
