import { type RefObject, useEffect, useEffectEvent } from 'react'
import { clamp } from '../../platform/clamp.ts'
import { useMediaQuery } from '../../platform/useMediaQuery.ts'
import type { Position } from './assistantGeometry.ts'

/** The maximum shift towards the mouse, in pixels. */
const reach: Position = { x: 4, y: 3 }

/** Shifts an element slightly towards the mouse. `getCentre` returns its centre. */
export function usePointerParallax(
  element: RefObject<HTMLElement | null>,
  isWanted: boolean,
  getCentre: () => Position,
): void {
  const hasMouse = useMediaQuery('(hover: hover) and (pointer: fine)')
  const isStill = useMediaQuery('(prefers-reduced-motion: reduce)')
  const isOn = isWanted && hasMouse && !isStill

  const lean = useEffectEvent(({ clientX, clientY }: PointerEvent) => {
    const centre = getCentre()
    const share = (distance: number, extent: number) => clamp(distance / Math.max(1, extent / 2), -1, 1)
    const x = share(clientX - centre.x, window.innerWidth) * reach.x
    const y = share(clientY - centre.y, window.innerHeight) * reach.y
    if (element.current) element.current.style.translate = `${x.toFixed(2)}px ${y.toFixed(2)}px`
  })

  useEffect(() => {
    const leaning = element.current
    if (!isOn || !leaning) return
    let frame = 0
    let last: PointerEvent | undefined
    function move(event: PointerEvent) {
      if (event.pointerType === 'touch') return
      last = event
      frame ||= requestAnimationFrame(() => {
        frame = 0
        if (last) lean(last)
      })
    }
    function straighten() {
      cancelAnimationFrame(frame)
      frame = 0
      if (leaning) leaning.style.translate = ''
    }
    window.addEventListener('pointermove', move)
    document.documentElement.addEventListener('pointerleave', straighten)
    return () => {
      window.removeEventListener('pointermove', move)
      document.documentElement.removeEventListener('pointerleave', straighten)
      straighten()
    }
  }, [element, isOn])
}
