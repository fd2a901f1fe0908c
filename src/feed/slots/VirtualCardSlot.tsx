import { type CSSProperties, memo, type ReactNode, useLayoutEffect, useRef } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'

interface VirtualCardSlotProps {
  note: LegacyNote
  column: number
  /** Pixels from the top of its group. */
  top: number
  height: number
  isMounted: boolean
  card: (note: LegacyNote) => ReactNode
}

/** The place of one card. It is there before the card, and keeps the list as long as it will be. */
export const VirtualCardSlot = memo(function VirtualCardSlot({
  note,
  column,
  top,
  height,
  isMounted,
  card,
}: VirtualCardSlotProps) {
  const slot = useRef<HTMLDivElement>(null)
  const { id } = note
  useLayoutEffect(() => {
    if (isMounted && slot.current) return cardHeights.watch(slot.current, id)
  }, [isMounted, id])
  const style: CSSProperties & Record<'--column', number> = { '--column': column, top }
  return (
    <div
      ref={slot}
      className="card-slot"
      style={isMounted ? style : { ...style, height }}
      data-virtual-card-slot
      data-virtual-card-mounted={isMounted}
    >
      {isMounted && card(note)}
    </div>
  )
})
