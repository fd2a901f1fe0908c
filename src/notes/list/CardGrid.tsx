import { type CSSProperties, type ReactNode, useMemo } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { CardSlots } from '../slots/CardSlots.tsx'
import { useCardField } from '../slots/useCardField.ts'

interface CardGridProps {
  notes: readonly LegacyNote[]
  columns: number
  /** Pixels between the cards. */
  gap: number
  /** Pixels, if all cards have a fixed height. */
  cardHeight?: number
  card: (note: LegacyNote) => ReactNode
}

/** Notes in columns, ordered row by row. Pinned ones come first. */
export function CardGrid({ notes, columns, gap, cardHeight, card }: CardGridProps) {
  const groups = useMemo(
    () => [[...notes.filter(({ isTop }) => isTop), ...notes.filter(({ isTop }) => !isTop)]],
    [notes],
  )
  const field = useCardField(groups, { columns, gap, cardHeight })
  const [group] = field.groups
  const style: CSSProperties & { '--article-card-height'?: string } = {
    height: field.placed.height,
    '--article-card-height': cardHeight === undefined ? undefined : `${cardHeight}px`,
  }
  return (
    <div
      {...field.attributes}
      className="card-grid"
      style={style}
      data-equal-height={cardHeight !== undefined || undefined}
    >
      {group && <CardSlots field={field} group={group} card={card} />}
    </div>
  )
}
