import type { CSSProperties, ReactNode } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import type { CardField, CardGroup } from './useCardField.ts'
import { VirtualCardSlot } from './VirtualCardSlot.tsx'

interface CardSlotsProps {
  field: CardField
  group: CardGroup
  /** Draws a card. Another function draws all of them anew. */
  card: (note: LegacyNote) => ReactNode
}

/** The cards of one group, as far as people can see them or soon may. */
export function CardSlots({ field: { onGrowth }, group, card }: CardSlotsProps) {
  const { items, sizes, columns, near, top, height, edgesOf } = group
  const style: CSSProperties & Record<'--columns', number> = { '--columns': columns, height }
  return (
    <div className="card-slots" style={style}>
      {near.map((index) => {
        const [note, size] = [items[index], sizes[index]]
        if (!note || !size) return null
        return (
          <VirtualCardSlot
            key={note.id}
            note={note}
            start={(index % columns) / columns}
            top={edgesOf(index).top - top}
            size={size}
            card={card}
            onGrowth={onGrowth}
          />
        )
      })}
    </div>
  )
}
