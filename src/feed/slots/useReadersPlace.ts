import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { type PlacedGroup, readerShift } from './placeCards.ts'
import { scrolledPast, scrollerOf } from './useFieldView.ts'

/** Keeps the card that somebody reads where it is, whatever happens to those above it. */
export function useReadersPlace(field: RefObject<HTMLElement | null>, groups: PlacedGroup<LegacyNote>[]) {
  const lastGroups = useRef(groups)
  // Once the cards have moved, the browser may have scrolled already: a shorter list ends earlier.
  const scrolled = useRef(0)

  useEffect(() => {
    const element = field.current
    const area = element && scrollerOf(element)
    if (!area) return
    const remember = () => {
      scrolled.current = scrolledPast(element, area)
    }
    remember()
    area.addEventListener('scroll', remember, { passive: true })
    return () => area.removeEventListener('scroll', remember)
  }, [field])

  useLayoutEffect(() => {
    const before = lastGroups.current
    lastGroups.current = groups
    // Who is at the top wants to see what comes there.
    if (before === groups || scrolled.current <= 0) return
    const element = field.current
    const area = element && scrollerOf(element)
    if (!area) return
    const target = scrolled.current + readerShift(before, groups, scrolled.current)
    const way = target - scrolledPast(element, area)
    if (Math.abs(way) < 1) return
    area.scrollBy({ top: way, behavior: 'instant' })
    scrolled.current = target
  }, [field, groups])
}
