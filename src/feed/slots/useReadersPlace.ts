import { type RefObject, useCallback, useLayoutEffect, useRef } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import type { CardSize, PlacedGroup } from './placeCards.ts'
import { makeRoom, readerShift } from './readersPlace.ts'
import { scrolledPast, scrollerOf } from './useFieldView.ts'

/**
 * Keeps the card that somebody reads where it is, whatever happens to those above it. Answers the function that must
 * hear of each card that grows.
 */
export function useReadersPlace(
  field: RefObject<HTMLElement | null>,
  groups: PlacedGroup<LegacyNote>[],
  /** As of the last scrolling: the browser may have moved since, because a shorter list ends earlier. */
  scrolled: RefObject<number>,
) {
  const lastGroups = useRef(groups)

  useLayoutEffect(() => {
    const before = lastGroups.current
    lastGroups.current = groups
    // Who is at the top wants to see what comes there.
    if (before === groups || scrolled.current <= 0) return
    const shift = readerShift(before, groups, scrolled.current)
    const element = field.current
    const area = element && scrollerOf(element)
    if (shift === 0 || !area) return
    const target = scrolled.current + shift
    const way = target - scrolledPast(element, area)
    if (Math.abs(way) < 1) return
    area.scrollBy({ top: way, behavior: 'instant' })
    scrolled.current = target
  }, [field, groups, scrolled])

  return useCallback(
    (size: CardSize, growth: number) => makeRoom(lastGroups.current, size, growth, scrolled.current),
    [scrolled],
  )
}
