import type { Position } from './assistantGeometry.ts'

interface DragListener {
  /** Called at most once per frame, with the distance from the start. */
  onMove: (travel: Position) => void
  onEnd: (hasMoved: boolean) => void
}

/**
 * Tracks a pointer from its `pointerdown` until it is released or the window loses the focus. A drag starts after
 * `threshold` pixels. The target needs `touch-action: none`, or touches would scroll.
 */
export function trackDrag(press: PointerEvent, threshold: number, { onMove, onEnd }: DragListener): void {
  const controller = new AbortController()
  let travel: Position = { x: 0, y: 0 }
  let hasMoved = false
  let frame = 0

  function apply() {
    frame = 0
    onMove(travel)
  }
  function move(event: PointerEvent) {
    if (event.pointerId !== press.pointerId) return
    travel = { x: event.clientX - press.clientX, y: event.clientY - press.clientY }
    if (!hasMoved && Math.hypot(travel.x, travel.y) < threshold) return
    event.preventDefault()
    hasMoved = true
    frame ||= requestAnimationFrame(apply)
  }
  function end(event: Event) {
    if (event instanceof PointerEvent && event.pointerId !== press.pointerId) return
    controller.abort()
    if (frame) {
      cancelAnimationFrame(frame)
      apply()
    }
    onEnd(hasMoved)
  }

  const { signal } = controller
  window.addEventListener('pointermove', move, { passive: false, signal })
  for (const type of ['pointerup', 'pointercancel', 'blur']) window.addEventListener(type, end, { signal })
}
