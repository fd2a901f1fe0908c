import { useMemo, useRef, useSyncExternalStore } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import { type FieldView, nearCards, nearGroups } from './nearCards.ts'
import { edgesOf, endOf, type PlacedGroup, type PlacingOptions, placeCards } from './placeCards.ts'
import { sizeKeeper } from './sizeKeeper.ts'
import { margin, useFieldView } from './useFieldView.ts'
import { useReadersPlace } from './useReadersPlace.ts'
import { useTurns } from './useTurns.ts'

/** With fewer notes, every card stays once it has been drawn. */
const mostMounted = 100

const everything: FieldView = { from: Number.NEGATIVE_INFINITY, to: Number.POSITIVE_INFINITY }

interface CardFieldOptions extends PlacingOptions {
  /** Pixels, where all cards are alike. */
  cardHeight?: number
}

export interface CardGroup extends PlacedGroup<LegacyNote> {
  /** Among all groups. */
  index: number
  /** The indexes of the cards that have a place on the page: people see them or soon may. */
  near: number[]
}

/** Their ids, those on screen first and as they are read, then the nearest. */
function nearestFirst(groups: readonly CardGroup[], { from, to }: FieldView): string[] {
  const cards = groups.flatMap((group) =>
    group.near.map((index) => {
      const { top, bottom } = edgesOf(group, index)
      return {
        id: group.items[index]?.id ?? '',
        distance: Math.max(0, from + margin - bottom, top - to + margin),
      }
    }),
  )
  return cards.sort((a, b) => a.distance - b.distance).map(({ id }) => id)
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

  const isVirtual = notes.reduce((sum, { length }) => sum + length, 0) > mostMounted
  const groups = useMemo(() => {
    const drawn = isVirtual ? view : everything
    return nearGroups(placed, drawn, keptIds).flatMap((index) => {
      const group = placed[index]
      return group ? { ...group, index, near: nearCards(group, drawn, keptIds) } : []
    })
  }, [placed, isVirtual, view, keptIds])
  const wanted = useMemo(() => nearestFirst(groups, view), [groups, view])
  return {
    attributes: { ref, 'data-card-field': width === undefined ? 'unmeasured' : 'measured' },
    /** Pixels of all groups. */
    height: endOf(placed.at(-1)),
    placed,
    /** Those that have cards on the page. */
    groups,
    /** The ids of the notes whose cards may be drawn. */
    mounted: useTurns(wanted),
    onGrowth: cardHeight === undefined ? onGrowth : undefined,
  }
}
