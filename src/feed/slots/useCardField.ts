import { useMemo, useRef, useSyncExternalStore } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import { type FieldView, nearCards } from './nearCards.ts'
import { type PlacedGroup, placeCards } from './placeCards.ts'
import { useFieldView } from './useFieldView.ts'
import { useReadersPlace } from './useReadersPlace.ts'
import { useTurns } from './useTurns.ts'

/** With fewer notes, every card stays once it has been drawn. */
const mostMounted = 100

const everything: FieldView = { from: Number.NEGATIVE_INFINITY, to: Number.POSITIVE_INFINITY }

interface CardFieldOptions {
  columns: number
  gap: number
  /** Pixels above the cards of each group. */
  lead?: number
  /** Pixels, where all cards are alike. */
  cardHeight?: number
}

/** The cards of a day, a week or a whole list. */
export interface CardGroup extends PlacedGroup<LegacyNote> {
  /** The indexes of those that have a place on the page: people see them or soon may. */
  near: number[]
}

/** Their ids, those in the middle of the view first. */
function nearestFirst(groups: readonly CardGroup[], { from, to }: FieldView): string[] {
  const middle = (from + to) / 2
  const cards = groups.flatMap(({ items, places, top, near }) =>
    near.flatMap((index) => {
      const [note, place] = [items[index], places[index]]
      return note && place
        ? [{ id: note.id, distance: Math.abs(top + place.top + place.height / 2 - middle) }]
        : []
    }),
  )
  return cards.sort((a, b) => a.distance - b.distance).map(({ id }) => id)
}

/** Places the cards of a list, and finds those that are worth drawing. */
export function useCardField(
  notes: readonly (readonly LegacyNote[])[],
  { columns, gap, lead, cardHeight }: CardFieldOptions,
) {
  const ref = useRef<HTMLDivElement>(null)
  const { view, kept, width, scrolled } = useFieldView(ref)
  const measured = useSyncExternalStore(cardHeights.subscribe, cardHeights.version)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the heights are others with each version
  const placed = useMemo(() => {
    const columnWidth = (width - (columns - 1) * gap) / columns
    const heightOf = ({ id }: LegacyNote) => cardHeight ?? cardHeights.of(id, columnWidth)
    return placeCards(notes, { heightOf, columns, gap, lead })
  }, [notes, columns, gap, lead, cardHeight, width, measured])
  useReadersPlace(ref, placed, scrolled)

  const isVirtual = notes.reduce((sum, { length }) => sum + length, 0) > mostMounted
  const groups = useMemo(() => {
    const drawn = isVirtual ? view : everything
    return placed.map((group) => ({ ...group, near: nearCards(group, columns, drawn, kept) }))
  }, [placed, columns, isVirtual, view, kept])
  const wanted = useMemo(() => nearestFirst(groups, view), [groups, view])
  return { ref, groups, columns, mounted: useTurns(wanted) }
}
