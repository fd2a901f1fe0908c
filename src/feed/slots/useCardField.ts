import { useDeferredValue, useMemo, useRef, useSyncExternalStore } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import type { FieldView } from './nearCards.ts'
import { type PlacedGroup, placeCards } from './placeCards.ts'
import { useFieldView } from './useFieldView.ts'
import { useReadersPlace } from './useReadersPlace.ts'

/** With fewer notes, none of the work for long lists is worth it. */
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

export interface CardField {
  groups: PlacedGroup<LegacyNote>[]
  columns: number
  /** Cards outside of it have no place on the page, however many there are. */
  near: FieldView
  /** The same a moment later: to draw a card takes longer than to scroll past its place. */
  filled: FieldView
}

/** Places the cards of a list, and finds those that people can see or soon may. */
export function useCardField(
  notes: readonly (readonly LegacyNote[])[],
  { columns, gap, lead, cardHeight }: CardFieldOptions,
) {
  const ref = useRef<HTMLDivElement>(null)
  const { view, width, scrolled } = useFieldView(ref)
  const measured = useSyncExternalStore(cardHeights.subscribe, cardHeights.version)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the heights are others with each version
  const groups = useMemo(() => {
    const columnWidth = (width - (columns - 1) * gap) / columns
    const heightOf = ({ id }: LegacyNote) => cardHeight ?? cardHeights.of(id, columnWidth)
    return placeCards(notes, { heightOf, columns, gap, lead })
  }, [notes, columns, gap, lead, cardHeight, width, measured])
  useReadersPlace(ref, groups, scrolled)

  const isVirtual = notes.reduce((sum, { length }) => sum + length, 0) > mostMounted
  const near = isVirtual ? view : everything
  const filled = useDeferredValue(near)
  const field: CardField = { groups, columns, near, filled }
  return { ref, field }
}
