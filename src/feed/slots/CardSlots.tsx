import type { CSSProperties, ReactNode } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { type FieldView, nearCards } from './nearCards.ts'
import type { PlacedGroup } from './placeCards.ts'
import type { CardField } from './useCardField.ts'
import { VirtualCardSlot } from './VirtualCardSlot.tsx'

interface CardSlotsProps extends Omit<CardField, 'groups'> {
  group: PlacedGroup<LegacyNote>
  /** Draws a card. Another function draws all of them anew. */
  card: (note: LegacyNote) => ReactNode
}

/** The cards of one group, as far as people can see them or soon may. */
export function CardSlots({ group, columns, near, filled, card }: CardSlotsProps) {
  const { items, places, top, height } = group
  const style: CSSProperties & Record<'--columns', number> = { '--columns': columns, height }
  const within = ({ from, to }: FieldView) => nearCards(places, columns, { from: from - top, to: to - top })
  const mounted = new Set(within(filled))
  return (
    <div className="card-slots" style={style}>
      {within(near).map((index) => {
        const [note, place] = [items[index], places[index]]
        if (!note || !place) return null
        return (
          <VirtualCardSlot key={note.id} note={note} {...place} isMounted={mounted.has(index)} card={card} />
        )
      })}
    </div>
  )
}
