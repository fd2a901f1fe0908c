import type { SheetMover } from './SheetMover.ts'
import { dismissDistance, type SheetGoal } from './sheetRelease.ts'

/** Pixels down from which on the finger pulls the sheet. */
const start = 8
/** Pixels up or sideways that show that it means something else. */
const otherwise = { up: 8, sideways: 12 }

const ownGestures = 'button, a, input, textarea, [data-mobile-editor-sheet-handle]'

function isScrolledInside(surface: HTMLElement, element: Element): boolean {
  for (let part: Element | null = element; part && part !== surface; part = part.parentElement) {
    if (part.scrollTop > 1) return true
  }
  return false
}

interface BodyDragOptions {
  mover: SheetMover
  isActive: () => boolean
  released: (goal: SheetGoal) => void
}

/** Lets a finger pull an expanded sheet down by its content. Answers the function that ends this. */
export function watchBodyDrag(
  surface: HTMLElement,
  { mover, isActive, released }: BodyDragOptions,
): () => void {
  let finger: { x: number; y: number } | undefined
  /** How far the finger has pulled the sheet, if it does. */
  let travel: number | undefined

  const onStart = (event: TouchEvent) => {
    const [touch, another] = event.touches
    const { target } = event
    end(false)
    if (!isActive() || !touch || another || !(target instanceof Element) || target.closest(ownGestures))
      return
    if (!isScrolledInside(surface, target)) finger = { x: touch.clientX, y: touch.clientY }
  }

  const onMove = (event: TouchEvent) => {
    const [touch] = event.touches
    if (!finger || !touch) return
    const down = touch.clientY - finger.y
    if (travel === undefined) {
      const isSideways = Math.abs(touch.clientX - finger.x) > otherwise.sideways
      if (down < -otherwise.up || isSideways) finger = undefined
      if (!finger || down < start) return
      mover.grab()
    }
    if (event.cancelable) event.preventDefault()
    travel = Math.max(0, down)
    mover.drag(travel)
  }

  const end = (isMeant: boolean) => {
    const pulled = travel
    finger = undefined
    travel = undefined
    if (pulled === undefined) return
    released(isMeant && pulled >= dismissDistance(surface.offsetHeight) ? 'dismiss' : 'expand')
  }

  const listening = new AbortController()
  const { signal } = listening
  surface.addEventListener('touchstart', onStart, { passive: true, signal })
  surface.addEventListener('touchmove', onMove, { passive: false, signal })
  surface.addEventListener('touchend', () => end(true), { signal })
  surface.addEventListener('touchcancel', () => end(false), { signal })
  return () => {
    listening.abort()
    end(false)
  }
}
