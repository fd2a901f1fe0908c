import { type RefObject, useLayoutEffect, useRef, useState } from 'react'
import type { FieldView } from './nearCards.ts'

/** Cards are mounted this many pixels beyond the viewport. */
const overscan = 1200
/** The view changes in steps of this many pixels: re-rendering for every scroll event would block scrolling. */
const step = 300

/** The visible part of a view. */
export const withoutOverscan = ({ from, to }: FieldView) => ({ from: from + overscan, to: to - overscan })

export const scrollerOf = (field: Element) => field.closest<HTMLElement>('.scroll-area')

/** Pixels of the field above the top edge of its scroll area. */
export const scrolledPast = (field: Element, area: Element) =>
  area.getBoundingClientRect().top - field.getBoundingClientRect().top

const emptyView: FieldView = { from: 0, to: 0 }

const idOfCard = (part: Element | null) =>
  part?.closest<HTMLElement>('[data-note-card-id]')?.dataset.noteCardId ?? []

/** The ids of cards that must stay mounted out of sight: one has the focus, another plays audio or video. */
function cardsInUse(field: Element): string[] {
  const playing = [...field.querySelectorAll<HTMLMediaElement>('audio, video')].filter(
    ({ paused }) => !paused,
  )
  const focused = field.contains(document.activeElement) ? [document.activeElement] : []
  return [...playing, ...focused].flatMap(idOfCard)
}

/** Tracks the scroll offset and width of a card field, the part of it to mount, and the cards in use. */
export function useFieldView(field: RefObject<HTMLElement | null>) {
  const [{ view, keptIds }, setView] = useState<{ view: FieldView; keptIds?: string[] }>({ view: emptyView })
  const [width, setWidth] = useState<number>()
  const lastView = useRef(emptyView)
  const scrolled = useRef(0)

  useLayoutEffect(() => {
    const element = field.current
    const area = element && scrollerOf(element)
    if (!area) return
    const updateView = () => {
      const top = scrolledPast(element, area)
      scrolled.current = top
      const from = Math.floor((top - overscan) / step) * step
      const to = Math.ceil((top + area.clientHeight + overscan) / step) * step
      if (from === lastView.current.from && to === lastView.current.to) return
      lastView.current = { from, to }
      setView({ view: lastView.current, keptIds: cardsInUse(element) })
    }
    const measure = () => {
      // A width of 0 means hidden: keep the layout.
      if (element.clientWidth > 0) setWidth(element.getBoundingClientRect().width)
      updateView()
    }
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(area)
    sizes.observe(element)
    area.addEventListener('scroll', updateView, { passive: true })
    return () => {
      sizes.disconnect()
      area.removeEventListener('scroll', updateView)
    }
  }, [field])

  return { view, keptIds, width, scrolled }
}
