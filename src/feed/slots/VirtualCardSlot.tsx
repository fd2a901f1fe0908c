import { memo, type ReactNode, useLayoutEffect, useRef } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import type { CardSize } from './placeCards.ts'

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
