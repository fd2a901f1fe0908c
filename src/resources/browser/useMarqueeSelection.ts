import { type PointerEvent, type RefObject, useEffect, useRef, useState } from 'react'
import { drawRectangle, type Rectangle } from '../../ui/gestures/drawRectangle.ts'
import type { Point } from '../../ui/gestures/trackPress.ts'
import type { FinderSelection } from './useFinderSelection.ts'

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
    const { target, button, ctrlKey, metaKey, shiftKey } = event
    const element = surface.current
    if (!element || stop.current || button !== 0) return
    if (!(target instanceof Element) || target.closest('[data-finder-item], [data-marquee-ignore]')) return

    const base = ctrlKey || metaKey || shiftKey ? selection.snapshot() : new Set<string>()
    const places = new Map<string, DOMRect>()
    stop.current = drawRectangle(event.nativeEvent, {
      surface: element,
      onChange(rectangle, box) {
        notePlaces(places, element, { x: box.left - rectangle.left, y: box.top - rectangle.top })
        const touched = [...places].filter(([, place]) => touches(place, rectangle))
        selection.replace([...base, ...touched.map(([id]) => id)])
        setMarqueeRect(rectangle)
      },
      onEnd(end, point) {
        stop.current = undefined
        setMarqueeRect(undefined)
        if (end === 'click' && base.size === 0) selection.clear()
        if (end === 'rest') onRest(point)
      },
    })
  }

  return { surfaceProps: { onPointerDown }, marqueeRect }
}

/** Adds the positions of the mounted files. Unmounted ones keep theirs: they may still be in the rectangle. */
function notePlaces(places: Map<string, DOMRect>, surface: HTMLElement, offset: Point) {
  for (const item of surface.querySelectorAll<HTMLElement>('[data-finder-item][data-id]')) {
    const { left, top, width, height } = item.getBoundingClientRect()
    if (item.dataset.id)
      places.set(item.dataset.id, new DOMRect(left - offset.x, top - offset.y, width, height))
  }
}

/** Touching edges count. */
const touches = (place: DOMRect, { left, top, width, height }: Rectangle) =>
  place.left <= left + width && place.right >= left && place.top <= top + height && place.bottom >= top
