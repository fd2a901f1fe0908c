import { type RefObject, useLayoutEffect, useRef, useState } from 'react'
import type { FieldView } from './nearCards.ts'

/** How far beyond the screen cards are ready, in pixels. */
const margin = 1200
/** Each change of the part draws cards: one for every pixel would leave no time for the scrolling. */
const step = 300

export const scrollerOf = (field: Element) => field.closest<HTMLElement>('.scroll-area')

/** Pixels of the field that lie above the area's upper edge. */
export const scrolledPast = (field: Element, area: Element) =>
  area.getBoundingClientRect().top - field.getBoundingClientRect().top

/** Follows how far a field is scrolled, which part of it people can see or soon may, and how wide it is. */
export function useFieldView(field: RefObject<HTMLElement | null>) {
  const [view, setView] = useState<FieldView>({ from: 0, to: 0 })
  const [width, setWidth] = useState(0)
  const scrolled = useRef(0)

  useLayoutEffect(() => {
    const element = field.current
    const area = element && scrollerOf(element)
    if (!area) return
    const look = () => {
      const top = scrolledPast(element, area)
      scrolled.current = top
      const from = Math.floor((top - margin) / step) * step
      const to = Math.ceil((top + area.clientHeight + margin) / step) * step
      setView((last) => (last.from === from && last.to === to ? last : { from, to }))
    }
    const measure = () => {
      setWidth(element.clientWidth)
      look()
    }
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(area)
    sizes.observe(element)
    area.addEventListener('scroll', look, { passive: true })
    return () => {
      sizes.disconnect()
      area.removeEventListener('scroll', look)
    }
  }, [field])

  return { view, width, scrolled }
}
