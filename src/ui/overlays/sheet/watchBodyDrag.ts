import type { SheetAnimator } from './SheetAnimator.ts'
import { dismissDistance, type SheetGoal } from './sheetRelease.ts'

/** Pixels downwards after which the finger drags the sheet. */
const dragThreshold = 8
/** Pixels upwards or sideways after which the touch is another gesture. */
const cancelThreshold = { up: 8, sideways: 12 }

const ownGestures = 'button, a, input, textarea, [data-mobile-editor-sheet-handle]'

interface BodyDragOptions {
  animator: SheetAnimator
  isActive: () => boolean
  onRelease: (goal: SheetGoal) => void
}

/** Lets a finger drag an expanded sheet down by its content. Returns a cleanup function. */
export function watchBodyDrag(
  surface: HTMLElement,
  { animator, isActive, onRelease }: BodyDragOptions,
): () => void {
  let start: { x: number; y: number } | undefined
  /** How far the sheet has been dragged; undefined before the drag starts. */
  let travel: number | undefined

  const onTouchStart = (event: TouchEvent) => {
    const [touch, another] = event.touches
    const { target } = event
    end(false)
    if (!isActive() || !touch || another || !(target instanceof Element) || target.closest(ownGestures))
      return
    if (!isScrolledInside(surface, target)) start = { x: touch.clientX, y: touch.clientY }
  }

  const onTouchMove = (event: TouchEvent) => {
    const [touch] = event.touches
    if (!start || !touch) return
    const down = touch.clientY - start.y
    if (travel === undefined) {
      const isSideways = Math.abs(touch.clientX - start.x) > cancelThreshold.sideways
      if (down < -cancelThreshold.up || isSideways) start = undefined
      if (!start || down < dragThreshold) return
      animator.startDrag()
    }
    if (event.cancelable) event.preventDefault()
    travel = Math.max(0, down)
    animator.moveBy(travel)
  }

  const end = (canDismiss: boolean) => {
    const distance = travel
    start = undefined
    travel = undefined
    if (distance === undefined) return
    onRelease(canDismiss && distance >= dismissDistance(surface.offsetHeight) ? 'dismiss' : 'expand')
  }

  const controller = new AbortController()
  const { signal } = controller
  surface.addEventListener('touchstart', onTouchStart, { passive: true, signal })
  surface.addEventListener('touchmove', onTouchMove, { passive: false, signal })
  surface.addEventListener('touchend', () => end(true), { signal })
  surface.addEventListener('touchcancel', () => end(false), { signal })
  return () => {
    controller.abort()
    end(false)
  }
}

function isScrolledInside(surface: HTMLElement, element: Element): boolean {
  for (let part: Element | null = element; part && part !== surface; part = part.parentElement) {
    if (part.scrollTop > 1) return true
  }
  return false
}
