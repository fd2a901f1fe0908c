import { type CSSProperties, memo, type ReactNode, useLayoutEffect, useRef } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import type { CardSize } from './placeCards.ts'
import type { CardField, CardGroup } from './useCardField.ts'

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

interface VirtualCardSlotProps {
  note: LegacyNote
  /** The share of the field's width before it. */
  start: number
  /** Pixels from the top of its group. */
  top: number
  size: CardSize
  card: (note: LegacyNote) => ReactNode
  /** Without it, all cards are as high as they were meant to be. */
  onGrowth: ((size: CardSize, growth: number) => void) | undefined
}

/** The place of one card. */
export const VirtualCardSlot = memo(function VirtualCardSlot(props: VirtualCardSlotProps) {
  const { note, start, top, size, card, onGrowth } = props
  const slot = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (onGrowth && slot.current) return cardHeights.watch(slot.current, { size, grown: onGrowth })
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
