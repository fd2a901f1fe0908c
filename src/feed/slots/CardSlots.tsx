import type { CSSProperties, ReactNode } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import type { CardGroup } from './useCardField.ts'
import { VirtualCardSlot } from './VirtualCardSlot.tsx'

interface CardSlotsProps {
  group: CardGroup
  columns: number
  /** The ids of the notes whose cards may be drawn. */
  mounted: ReadonlySet<string>
  /** Draws a card. Another function draws all of them anew. */
  card: (note: LegacyNote) => ReactNode
}

/** The cards of one group, as far as people can see them or soon may. */
export function CardSlots({ group, columns, mounted, card }: CardSlotsProps) {
  const { items, places, near, height } = group
  const style: CSSProperties & Record<'--columns', number> = { '--columns': columns, height }
  return (
    <div className="card-slots" style={style}>
      {near.map((index) => {
        const [note, place] = [items[index], places[index]]
        if (!note || !place) return null
        return (
          <VirtualCardSlot
            key={note.id}
            note={note}
            {...place}
            isMounted={mounted.has(note.id)}
            card={card}
          />
        )
      })}
    </div>
  )
}
