import { type RefObject, useCallback, useLayoutEffect, useRef } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import type { CardSize, PlacedCards } from './placeCards.ts'
import { makeRoom, readerShift } from './readersPlace.ts'
import { scrolledPast, scrollerOf } from './useFieldView.ts'

/**
 * Keeps the card that somebody reads where it is, whatever happens to those above it. Answers the function that must
 * hear of each card that grows.
 */
export function useReadersPlace(
  field: RefObject<HTMLElement | null>,
  cards: PlacedCards<LegacyNote>,
  /** As of the last scrolling: the browser may have moved since, because a shorter list ends earlier. */
  scrolled: RefObject<number>,
) {
  const lastCards = useRef(cards)

  useLayoutEffect(() => {
    const before = lastCards.current
    lastCards.current = cards
    // Who is at the top wants to see what comes there.
    if (before === cards || scrolled.current <= 0) return
    const shift = readerShift(before, cards, scrolled.current)
    const element = field.current
    const area = element && scrollerOf(element)
    if (shift === 0 || !area) return
    const target = scrolled.current + shift
    const way = target - scrolledPast(element, area)
    if (Math.abs(way) < 1) return
    area.scrollBy({ top: way, behavior: 'instant' })
    scrolled.current = target
  }, [field, cards, scrolled])

  return useCallback(
    (size: CardSize, growth: number) => makeRoom(lastCards.current, size, growth, scrolled.current),
    [scrolled],
  )
}
