import {
  type RefObject,
  useCallback,
  useDeferredValue,
  useLayoutEffect,
  useMemo,
  useRef,
  useSyncExternalStore,
} from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import { type NearGroup, nearGroups } from './nearCards.ts'
import {
  type CardSize,
  type PlacedCards,
  type PlacingOptions,
  placeCards,
  type SizedGroup,
} from './placeCards.ts'
import { makeRoom, readerShift } from './readersPlace.ts'
import { scrolledPast, scrollerOf, useFieldView } from './useFieldView.ts'

/** Shorter lists keep all their cards on the page: the browser's own search finds their text. */
const longList = 100
const everything = { from: Number.NEGATIVE_INFINITY, to: Number.POSITIVE_INFINITY }

interface CardFieldOptions extends PlacingOptions {
  /** Pixels, where all cards are alike. */
  cardHeight?: number
}

/** Its near cards have a place on the page: people see them or soon may. */
export type CardGroup = NearGroup<LegacyNote>

/**
 * The near cards as they are now, without those that React has yet to mount: it does that between frames, where all at
 * once would block the scrolling.
 */
function onlyMounted(near: readonly CardGroup[], mounted: readonly CardGroup[]): readonly CardGroup[] {
  if (near === mounted) return near
  const ids = new Set(mounted.flatMap((group) => group.near.map((index) => group.items[index]?.id)))
  return near.map((group) => ({
    ...group,
    near: group.near.filter((index) => ids.has(group.items[index]?.id)),
  }))
}

export type CardField = ReturnType<typeof useCardField>

/** Places the cards of a list, and finds those that are worth drawing. Its `attributes` go to the element around them. */
export function useCardField(
  notes: readonly (readonly LegacyNote[])[],
  { columns, gap, lead, cardHeight }: CardFieldOptions,
) {
  const ref = useRef<HTMLDivElement>(null)
  const { view, keptIds, width, scrolled } = useFieldView(ref)
  const measured = useSyncExternalStore(cardHeights.subscribe, cardHeights.version)

  const sizesOf = useMemo(() => {
    if (width === undefined) return undefined
    return sizeKeeper((width - (columns - 1) * gap) / columns, cardHeight)
  }, [columns, gap, cardHeight, width])
  const sized = useMemo(() => sizesOf?.(notes) ?? [], [sizesOf, notes])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the sizes are others with each version
  const placed = useMemo(
    () => placeCards(sized, { columns, gap, lead }),
    [sized, columns, gap, lead, measured],
  )
  const onGrowth = useReadersPlace(ref, placed, scrolled)

  const isLong = notes.reduce((sum, { length }) => sum + length, 0) > longList
  const near = useMemo(
    () => nearGroups(placed, isLong ? view : everything, keptIds),
    [placed, isLong, view, keptIds],
  )
  const mounted = useDeferredValue(near)
  const groups = useMemo(() => onlyMounted(near, mounted), [near, mounted])
  return {
    attributes: { ref, 'data-card-field': width === undefined ? 'unmeasured' : 'measured' },
    placed,
    /** Those that have cards on the page. */
    groups,
    onGrowth: cardHeight === undefined ? onGrowth : undefined,
  }
}

/**
 * Finds the sizes of a list's cards of one width; with a height, all are alike. A card that has kept its place keeps
 * its size: a further page must not have the thousands before it looked up again.
 */
function sizeKeeper(width: number, height: number | undefined) {
  const alike = height === undefined ? undefined : { width, height, isMeasured: true }
  let known: readonly SizedGroup<LegacyNote>[] = []
  return (groups: readonly (readonly LegacyNote[])[]) => {
    known = groups.map((items, place) => {
      const before = known[place]
      if (before?.items === items) return before
      const sizeOf = (note: LegacyNote, index: number) =>
        alike ??
        (before?.items[index] === note ? before.sizes[index] : undefined) ??
        cardHeights.of(note.id, width)
      return { items, sizes: items.map(sizeOf) }
    })
    return known
  }
}

/**
 * Keeps the card that somebody reads where it is, whatever happens to those above it. Answers the function that must
 * hear of each card that grows.
 */
function useReadersPlace(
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
