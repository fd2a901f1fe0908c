import { edgeSpeed } from './edgeSpeed.ts'
import { type Point, type PressEnd, type PressRules, trackPress } from './trackPress.ts'

/** In pixels, from the corner of the surface. */
export interface Rectangle {
  left: number
  top: number
  width: number
  height: number
}

interface RectangleOptions {
  /** A positioned element with what can be selected. The rectangle stays where it began on it, also when it scrolls. */
  surface: HTMLElement
  /** Scrolls while the pointer is near its top or bottom edge. */
  scroller?: Element
  rules?: PressRules
  /** `box` is the same rectangle in the window, to compare it with what lies there. */
  onChange: (rectangle: Rectangle, box: DOMRect) => void
  onEnd?: (end: PressEnd, point: Point) => void
}

const edge = { zone: 96, topSpeed: 36 }

/**
 * Lets a press draw a rectangle that selects things; `SelectionRectangle` shows it. Returns a cleanup function that ends
 * it without a callback.
 */
export function drawRectangle(
  press: PointerEvent,
  { surface, scroller, rules, onChange, onEnd }: RectangleOptions,
): () => void {
  const corner = cornerOf(surface)
  const start = { x: press.clientX - corner.x, y: press.clientY - corner.y }
  let pointer: Point = { x: press.clientX, y: press.clientY }
  let drawn: DOMRect | undefined
  let frame = 0

  function update() {
    const { x, y } = cornerOf(surface)
    const next = spanned(start, { x: pointer.x - x, y: pointer.y - y })
    if (drawn && isSame(next, drawn)) return
    drawn = next
    // The browser marks the text under the pointer meanwhile.
    window.getSelection()?.removeAllRanges()
    onChange(
      { left: next.x, top: next.y, width: next.width, height: next.height },
      new DOMRect(next.x + x, next.y + y, next.width, next.height),
    )
  }
  // In every frame, since the surface may scroll below a pointer that rests.
  function follow() {
    frame = requestAnimationFrame(follow)
    const speed = scroller ? edgeSpeed(pointer.y, visiblePart(scroller), edge) : 0
    if (speed !== 0) scroller?.scrollBy({ top: speed, behavior: 'instant' })
    update()
  }

  const stopPress = trackPress(
    press,
    {
      onStart: follow,
      onMove(point) {
        pointer = point
      },
      onEnd(end, point) {
        pointer = point
        // The last move may not have had its frame.
        if (end === 'drag') update()
        stop()
        onEnd?.(end, point)
      },
    },
    rules,
  )
  function stop() {
    cancelAnimationFrame(frame)
    stopPress()
  }
  return stop
}

/** Where the content of an element begins in the window. */
function cornerOf(element: HTMLElement): Point {
  const { left, top } = element.getBoundingClientRect()
  return {
    x: left + element.clientLeft - element.scrollLeft,
    y: top + element.clientTop - element.scrollTop,
  }
}

/** The page's own scroller is as high as its content. */
const visiblePart = (scroller: Element) =>
  scroller === document.scrollingElement
    ? { top: 0, bottom: window.innerHeight }
    : scroller.getBoundingClientRect()

const spanned = (a: Point, b: Point) =>
  new DOMRect(Math.min(a.x, b.x), Math.min(a.y, b.y), Math.abs(a.x - b.x), Math.abs(a.y - b.y))

const isSame = (a: DOMRect, b: DOMRect) =>
  a.x === b.x && a.y === b.y && a.width === b.width && a.height === b.height
