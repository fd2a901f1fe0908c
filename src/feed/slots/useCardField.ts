import { useMemo, useRef, useSyncExternalStore } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import { type FieldView, type NearGroup, nearGroups } from './nearCards.ts'
import { type PlacingOptions, placeCards } from './placeCards.ts'
import { sizeKeeper } from './sizeKeeper.ts'
import { margin, useFieldView } from './useFieldView.ts'
import { useReadersPlace } from './useReadersPlace.ts'
import { useSurplus } from './useSurplus.ts'
import { useTurns, type WantedCard } from './useTurns.ts'

/** With fewer notes, every card stays once it has been drawn. */
const mostMounted = 100

interface CardFieldOptions extends PlacingOptions {
  /** Pixels, where all cards are alike. */
  cardHeight?: number
  /** Does ahead what it can of the work of drawing a card. */
  prepare?: (note: LegacyNote) => void
}

/** Its near cards have a place on the page: people see them or soon may. */
export type CardGroup = NearGroup<LegacyNote>

/** Those on screen first and as they are read, then the nearest. */
function nearestFirst(groups: readonly CardGroup[], { from, to }: FieldView): WantedCard[] {
  const cards = groups.flatMap((group) =>
    group.near.flatMap((index) => {
      const note = group.items[index]
      const { top, bottom } = group.edgesOf(index)
      return note ? { note, distance: Math.max(0, from + margin - bottom, top - to + margin) } : []
    }),
  )
  return cards.sort((a, b) => a.distance - b.distance)
}

export type CardField = ReturnType<typeof useCardField>

/** Places the cards of a list, and finds those that are worth drawing. Its `attributes` go to the element around them. */
export function useCardField(
  notes: readonly (readonly LegacyNote[])[],
  { columns, gap, lead, cardHeight, prepare }: CardFieldOptions,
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

  const isVirtual = useMemo(() => notes.reduce((sum, { length }) => sum + length, 0) > mostMounted, [notes])
  const surplus = useSurplus(isVirtual, placed.height)
  const groups = useMemo(
    () => nearGroups(placed, { from: view.from - surplus, to: view.to + surplus }, keptIds),
    [placed, view, surplus, keptIds],
  )
  const wanted = useMemo(() => nearestFirst(groups, view), [groups, view])
  return {
    attributes: { ref, 'data-card-field': width === undefined ? 'unmeasured' : 'measured' },
    placed,
    view,
    /** Those that have cards on the page. */
    groups,
    places: useTurns(wanted, prepare),
    onGrowth: cardHeight === undefined ? onGrowth : undefined,
  }
}
