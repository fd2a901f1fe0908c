import { type PointerEvent, type RefObject, useEffect, useRef, useState } from 'react'
import { type Point, type PressRules, trackPress } from './trackPress.ts'
import type { FinderSelection } from './useFinderSelection.ts'

const rules: PressRules = { distance: 5, rest: 350, tolerance: 10 }

interface Rectangle {
  left: number
  top: number
  width: number
  height: number
}

type MarqueeTarget = Pick<FinderSelection, 'replace' | 'clear' | 'snapshot'>

/**
 * Selects the files that a rectangle touches, drawn with the pointer on the free surface around them.
 * `onRest` opens the surface's menu for a finger that rested there.
 */
export function useMarqueeSelection(
  surface: RefObject<HTMLElement | null>,
  selection: MarqueeTarget,
  onRest: (point: Point) => void,
) {
  const [marqueeRect, setMarqueeRect] = useState<Rectangle>()
  const stop = useRef<() => void>(undefined)
  useEffect(() => () => stop.current?.(), [])

  function onPointerDown(event: PointerEvent) {
    const { target, button, ctrlKey, metaKey, shiftKey, clientX: x, clientY: y } = event
    const element = surface.current
    if (!element || stop.current || button !== 0) return
    if (!(target instanceof Element) || target.closest('[data-finder-item], [data-marquee-ignore]')) return

    const base = ctrlKey || metaKey || shiftKey ? selection.snapshot() : new Set<string>()
    const origin = element.getBoundingClientRect()
    let pointer = { x, y }
    let frame = 0

    const update = () => {
      frame = 0
      const box = spanned({ x, y }, pointer)
      selection.replace([...base, ...idsIn(element, box)])
      setMarqueeRect({ ...box, left: box.left - origin.left, top: box.top - origin.top })
    }
    const schedule = () => {
      frame ||= requestAnimationFrame(update)
    }
    const endTracking = trackPress(event.nativeEvent, rules, {
      onStart: schedule,
      onMove(point) {
        pointer = point
        schedule()
      },
      onEnd(end, point) {
        stop.current?.()
        if (end === 'click' && base.size === 0) selection.clear()
        if (end === 'rest') onRest(point)
      },
    })
    stop.current = () => {
      stop.current = undefined
      cancelAnimationFrame(frame)
      endTracking()
      setMarqueeRect(undefined)
    }
  }

  return { surfaceProps: { onPointerDown }, marqueeRect }
}

const spanned = (a: Point, b: Point): Rectangle => ({
  left: Math.min(a.x, b.x),
  top: Math.min(a.y, b.y),
  width: Math.abs(a.x - b.x),
  height: Math.abs(a.y - b.y),
})

/** The files in a rectangle of the window. Touching edges count. */
function idsIn(surface: HTMLElement, { left, top, width, height }: Rectangle): string[] {
  return Array.from(surface.querySelectorAll<HTMLElement>('[data-finder-item][data-id]')).flatMap((item) => {
    const edges = item.getBoundingClientRect()
    const isHit =
      edges.left <= left + width && edges.right >= left && edges.top <= top + height && edges.bottom >= top
    return isHit ? (item.dataset.id ?? []) : []
  })
}
