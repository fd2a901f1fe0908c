import { type CSSProperties, type ReactNode, useMemo } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { CardSlots } from '../slots/CardSlots.tsx'
import type { PlacedCards } from '../slots/placeCards.ts'
import { useCardField } from '../slots/useCardField.ts'

interface CardGridProps {
  notes: readonly LegacyNote[]
  columns: number
  /** Pixels between the cards. */
  gap: number
  /** Pixels, if all cards have a fixed height. */
  cardHeight?: number
  /** Further pages load at the end of the list. */
  hasMore?: boolean
  card: (note: LegacyNote) => ReactNode
}

/** Notes in columns, ordered row by row. */
export function CardGrid({ notes, columns, gap, cardHeight, hasMore = false, card }: CardGridProps) {
  const groups = useMemo(() => [notes], [notes])
  const field = useCardField(groups, { columns, gap, cardHeight })
  const [group] = field.groups
  const style: CSSProperties & { '--article-card-height'?: string } = {
    height: hasMore ? shortestColumn(field.placed, columns, gap) : field.placed.height,
    '--article-card-height': cardHeight === undefined ? undefined : `${cardHeight}px`,
  }
  return (
    <div
      {...field.attributes}
      className="card-grid"
      style={style}
      data-equal-height={cardHeight !== undefined || undefined}
      data-has-more={hasMore || undefined}
    >
      {group && <CardSlots field={field} group={group} card={card} />}
    </div>
  )
}

/**
 * The bottom of the shortest column, in pixels. If the next page loaded only at the end of the longest one, people would
 * read past the others, and their next cards would appear out of sight.
 */
function shortestColumn({ groupAt }: PlacedCards<LegacyNote>, columns: number, gap: number): number {
  const group = groupAt(0)
  if (!group) return 0
  const nextTops = Array.from(
    { length: columns },
    (_, column) => group.edgesOf(group.items.length + column).top,
  )
  return Math.max(0, Math.min(...nextTops) - gap)
}
