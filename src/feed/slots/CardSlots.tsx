import type { CSSProperties, ReactNode } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import type { PlacedGroup } from './placeCards.ts'
import type { CardField } from './useCardField.ts'
import type { FieldView } from './useFieldView.ts'
import { VirtualCardSlot } from './VirtualCardSlot.tsx'

interface CardSlotsProps extends Omit<CardField, 'groups'> {
  group: PlacedGroup<LegacyNote>
  /** Draws a card. Another function draws all of them anew. */
  card: (note: LegacyNote) => ReactNode
}

/** The cards of one group, as far as people can see them or soon may. */
export function CardSlots({ group, columns, near, filled, card }: CardSlotsProps) {
  const { items, places, height } = group
  const style: CSSProperties & Record<'--columns', number> = { '--columns': columns, height }
  return (
    <div className="card-slots" style={style}>
      {items.flatMap((note, index) => {
        const place = places[index]
        if (!place) return []
        const top = group.top + place.top
        const isIn = ({ from, to }: FieldView) => top < to && top + place.height > from
        if (!isIn(near)) return []
        return <VirtualCardSlot key={note.id} note={note} {...place} isMounted={isIn(filled)} card={card} />
      })}
    </div>
  )
}
