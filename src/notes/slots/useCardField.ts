import {
  type RefObject,
  useCallback,
  useDeferredValue,
  useLayoutEffect,
  useMemo,
  useRef,
  useSyncExternalStore,
} from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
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
import { scrolledPast, scrollerOf, useFieldView, withoutOverscan } from './useFieldView.ts'

/** Shorter lists mount all cards, so that the browser's find-in-page works. */
const longList = 100
const everything = { from: Number.NEGATIVE_INFINITY, to: Number.POSITIVE_INFINITY }

interface CardFieldOptions extends PlacingOptions {
  /** Pixels, if all cards have a fixed height. */
  cardHeight?: number
}

/** `near` lists the cards to mount. */
export type CardGroup = NearGroup<LegacyNote>

/**
 * The current cards without those that React has yet to mount. Only the choice of cards is deferred: deferring their
 * content too would make a ticked task flicker.
 */
function onlyMounted(near: readonly CardGroup[], mounted: readonly CardGroup[]): readonly CardGroup[] {
  if (near === mounted) return near
  const ids = new Set(mounted.flatMap((group) => group.near.map((index) => group.items[index]?.id)))
  return near.map((group) => ({
    ...group,
    near: group.near.filter((index) => ids.has(group.items[index]?.id)),
  }))
}

/** The layout of each field on the page, also of cards that are not mounted. */
export const placedFields = new WeakMap<Element, PlacedCards<LegacyNote>>()

/** All notes of a field. */
export const notesIn = (field: Element): LegacyNote[] =>
  placedFields.get(field)?.groups.flatMap(({ items }) => items) ?? []

export type CardField = ReturnType<typeof useCardField>

/** Lays out the cards of a list and selects those to mount. Spread `attributes` onto the element around them. */
export function useCardField(
  notes: readonly (readonly LegacyNote[])[],
  { columns, gap, lead, cardHeight }: CardFieldOptions,
) {
  const ref = useRef<HTMLDivElement>(null)
  const { view, keptIds, width, scrolled } = useFieldView(ref)
  const measured = useSyncExternalStore(cardHeights.subscribe, cardHeights.version)

  const sizesOf = useMemo(() => {
    if (width === undefined) return undefined
    return memoizeSizes((width - (columns - 1) * gap) / columns, cardHeight)
  }, [columns, gap, cardHeight, width])
  const sized = useMemo(() => sizesOf?.(notes) ?? [], [sizesOf, notes])
  // biome-ignore lint/correctness/useExhaustiveDependencies: sizes are mutated in place, `measured` is their version
  const placed = useMemo(
    () => placeCards(sized, { columns, gap, lead }),
    [sized, columns, gap, lead, measured],
  )
  const onGrowth = useReadersPlace(ref, placed, scrolled)
  useLayoutEffect(() => {
    if (ref.current) placedFields.set(ref.current, placed)
  }, [placed])

  const isLong = notes.reduce((sum, { length }) => sum + length, 0) > longList
  const near = useMemo(
    () => nearGroups(placed, isLong ? view : everything, keptIds),
    [placed, isLong, view, keptIds],
  )
  // Mounting many cards at once would block scrolling. But the first screen must not wait: it would lose the race
  // against the code that loads after it.
  const deferred = useDeferredValue(near)
  const groups = useMemo(
    () => onlyMounted(near, deferred.length > 0 ? deferred : nearGroups(placed, withoutOverscan(view))),
    [near, deferred, placed, view],
  )
  return {
    attributes: { ref, 'data-card-field': width === undefined ? 'unmeasured' : 'measured' },
    placed,
    /** Those with mounted cards. */
    groups,
    onGrowth: cardHeight === undefined ? onGrowth : undefined,
  }
}

/**
 * Looks up the sizes of a list's cards at one width, or gives all of them a fixed height. Sizes are reused by index, so
 * that another page does not look up thousands of cards again.
 */
function memoizeSizes(width: number, height: number | undefined) {
  const fixed = height === undefined ? undefined : { width, height, isMeasured: true }
  let cached: readonly SizedGroup<LegacyNote>[] = []
  return (groups: readonly (readonly LegacyNote[])[]) => {
    cached = groups.map((items, group) => {
      const before = cached[group]
      if (before?.items === items) return before
      const sizeOf = (note: LegacyNote, index: number) =>
        fixed ??
        (before?.items[index] === note ? before.sizes[index] : undefined) ??
        cardHeights.of(note.id, width)
      return { items, sizes: items.map(sizeOf) }
    })
    return cached
  }
}

/** Keeps the first visible card in place when those above it change. Returns the callback for cards that grow. */
function useReadersPlace(
  field: RefObject<HTMLElement | null>,
  cards: PlacedCards<LegacyNote>,
  /** From the last scroll event: the browser itself scrolls when a list gets shorter. */
  scrolled: RefObject<number>,
) {
  const lastCards = useRef(cards)

  useLayoutEffect(() => {
    const before = lastCards.current
    lastCards.current = cards
    // At the top, new notes should come into view.
    if (before === cards || scrolled.current <= 0) return
    const shift = readerShift(before, cards, scrolled.current)
    const element = field.current
    const area = element && scrollerOf(element)
    if (shift === 0 || !area) return
    const target = scrolled.current + shift
    const distance = target - scrolledPast(element, area)
    if (Math.abs(distance) < 1) return
    area.scrollBy({ top: distance, behavior: 'instant' })
    scrolled.current = target
  }, [field, cards, scrolled])

  return useCallback(
    (size: CardSize, growth: number) => makeRoom(lastCards.current, size, growth, scrolled.current),
    [scrolled],
  )
}
