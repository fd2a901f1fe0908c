import { type RefObject, useLayoutEffect, useState } from 'react'

/** The part of a field of cards that is on screen or soon may be, in pixels from its top. */
export interface FieldView {
  from: number
  to: number
}

/** How far beyond the screen cards are ready, in pixels. */
const margin = 1200
/** Each change of the part draws cards: one for every pixel would leave no time for the scrolling. */
const step = 300

export const scrollerOf = (field: Element) => field.closest<HTMLElement>('.scroll-area')

/** Pixels of the field that lie above the area's upper edge. */
export const scrolledPast = (field: Element, area: Element) =>
  area.getBoundingClientRect().top - field.getBoundingClientRect().top

function viewOf(field: HTMLElement, area: HTMLElement): FieldView {
  const top = scrolledPast(field, area)
  return {
    from: Math.floor((top - margin) / step) * step,
    to: Math.ceil((top + area.clientHeight + margin) / step) * step,
  }
}

/** Follows which part of a field people can see, and how wide it is. */
export function useFieldView(field: RefObject<HTMLElement | null>) {
  const [view, setView] = useState<FieldView>({ from: 0, to: 0 })
  const [width, setWidth] = useState(0)

  useLayoutEffect(() => {
    const element = field.current
    const area = element && scrollerOf(element)
    if (!area) return
    const look = () => {
      const next = viewOf(element, area)
      setView((last) => (last.from === next.from && last.to === next.to ? last : next))
      setWidth(element.clientWidth)
    }
    look()
    const sizes = new ResizeObserver(look)
    sizes.observe(area)
    sizes.observe(element)
    area.addEventListener('scroll', look, { passive: true })
    return () => {
      sizes.disconnect()
      area.removeEventListener('scroll', look)
    }
  }, [field])

  return { view, width }
}
