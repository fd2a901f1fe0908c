import { type MouseEvent, type PointerEvent, useRef } from 'react'

/** The maximum movement of a click, in pixels. */
const tolerance = 4

/** Scrolls a row by dragging it with the mouse. Touches scroll natively. */
export function useDragScroll() {
  const drag = useRef<{ id: number; x: number; scrollLeft: number }>(undefined)
  const hasMoved = useRef(false)

  const end = ({ pointerId }: PointerEvent) => {
    if (drag.current?.id === pointerId) drag.current = undefined
  }
  return {
    onPointerDown({ pointerId, pointerType, button, clientX, currentTarget }: PointerEvent) {
      hasMoved.current = false
      if (pointerType === 'touch' || button !== 0) return
      drag.current = { id: pointerId, x: clientX, scrollLeft: currentTarget.scrollLeft }
    },
    onPointerMove({ pointerId, clientX, currentTarget }: PointerEvent) {
      if (drag.current?.id !== pointerId) return
      const distance = clientX - drag.current.x
      if (!hasMoved.current && Math.abs(distance) > tolerance) {
        hasMoved.current = true
        // Don't capture earlier: the row would receive the clicks on its buttons.
        currentTarget.setPointerCapture(pointerId)
      }
      currentTarget.scrollLeft = drag.current.scrollLeft - distance
    },
    onPointerUp: end,
    onPointerCancel: end,
    onClickCapture(event: MouseEvent) {
      if (hasMoved.current) event.stopPropagation()
      hasMoved.current = false
    },
  }
}
