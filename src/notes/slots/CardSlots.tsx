import './slots.css'
import { type CSSProperties, memo, type ReactNode, useLayoutEffect, useRef } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import type { CardSize } from './placeCards.ts'
import type { CardField, CardGroup } from './useCardField.ts'

interface CardSlotsProps {
  field: CardField
  group: CardGroup
  /** Must be stable: another function re-renders all cards. */
  card: (note: LegacyNote) => ReactNode
}

/** The mounted cards of one group. */
export function CardSlots({ field: { onGrowth }, group, card }: CardSlotsProps) {
  const { items, sizes, columns, near, top, height, edgesOf } = group
  const style: CSSProperties & Record<'--columns', number> = { '--columns': columns, height }
  // After the effects of its cards.
  useLayoutEffect(() => cardHeights.measureMounted())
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

interface VirtualCardSlotProps {
  note: LegacyNote
  /** Its left edge, as a fraction of the field's width. */
  start: number
  /** Pixels from the top of its group. */
  top: number
  size: CardSize
  card: (note: LegacyNote) => ReactNode
  /** Missing where all cards have a fixed height, which need not be measured. */
  onGrowth: ((size: CardSize, growth: number) => void) | undefined
}

/** Positions one card and measures it. */
export const VirtualCardSlot = memo(function VirtualCardSlot(props: VirtualCardSlotProps) {
  const { note, start, top, size, card, onGrowth } = props
  const slot = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (onGrowth && slot.current) return cardHeights.observe(slot.current, { size, onGrowth })
  }, [size, onGrowth])
  return (
    <div
      ref={slot}
      className="card-slot"
      style={{ insetInlineStart: `calc((100% + var(--card-gap)) * ${start})`, top }}
      data-virtual-card-slot
      data-virtual-card-mounted
    >
      {card(note)}
    </div>
  )
})
