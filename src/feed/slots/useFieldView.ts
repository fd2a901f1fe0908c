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

const nothing: FieldView = { from: 0, to: 0 }

const idOfCard = (part: Element | null) =>
  part?.closest<HTMLElement>('[data-note-card-id]')?.dataset.noteCardId ?? []

/** The cards that must stay although nobody sees them: the keyboard is in one, another plays something. */
function cardsInUse(field: Element): string[] {
  const playing = [...field.querySelectorAll<HTMLMediaElement>('audio, video')].filter(
    ({ paused }) => !paused,
  )
  const focused = field.contains(document.activeElement) ? [document.activeElement] : []
  return [...playing, ...focused].flatMap(idOfCard)
}

/** Follows how far a field is scrolled, which part of it people see or soon may, and which cards they use. */
export function useFieldView(field: RefObject<HTMLElement | null>) {
  const [{ view, keptIds }, setView] = useState<{ view: FieldView; keptIds?: string[] }>({ view: nothing })
  const [width, setWidth] = useState<number>()
  const seen = useRef(nothing)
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
      if (from === seen.current.from && to === seen.current.to) return
      seen.current = { from, to }
      setView({ view: seen.current, keptIds: cardsInUse(element) })
    }
    const measure = () => {
      // Without a width it is hidden, and its cards stay as they are.
      if (element.clientWidth > 0) setWidth(element.getBoundingClientRect().width)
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

  return { view, keptIds, width, scrolled }
}
