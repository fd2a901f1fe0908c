import { type RefObject, useCallback, useEffect, useRef } from 'react'
import { clamp } from '../platform/clamp.ts'
import type { LookTarget } from './motion/looks.ts'

/** Returns a function that says where the mouse or pen is, seen from the middle of the element. */
export function usePointerDirection(element: RefObject<Element | null>, isOn: boolean) {
  const pointer = useRef<{ clientX: number; clientY: number }>(undefined)
  const direction = useRef<LookTarget>(undefined)

  useEffect(() => {
    if (!isOn) return
    function move(event: PointerEvent) {
      if (event.pointerType !== 'touch') pointer.current = event
    }
    function forget() {
      pointer.current = undefined
      direction.current = undefined
    }
    window.addEventListener('pointermove', move)
    document.documentElement.addEventListener('pointerleave', forget)
    return () => {
      window.removeEventListener('pointermove', move)
      document.documentElement.removeEventListener('pointerleave', forget)
      forget()
    }
  }, [isOn])

  return useCallback(() => {
    // Measured after a move alone: measuring in each frame would lay out the page beside which people write.
    if (pointer.current && element.current) {
      direction.current = directionTo(pointer.current, element.current.getBoundingClientRect())
      pointer.current = undefined
    }
    return direction.current
  }, [element])
}

function directionTo(
  { clientX, clientY }: { clientX: number; clientY: number },
  { x, y, width, height }: DOMRect,
): LookTarget | undefined {
  if (width === 0 || height === 0) return undefined
  const towards = (distance: number, extent: number) => clamp(distance / Math.max(1, extent / 2), -1, 1)
  return {
    nx: towards(clientX - x - width / 2, window.innerWidth),
    ny: towards(clientY - y - height / 2, window.innerHeight),
  }
}
