import { memo, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import type { CardSize } from './placeCards.ts'
import type { CardPlaces } from './useTurns.ts'

interface VirtualCardSlotProps {
  places: CardPlaces
  note: LegacyNote
  /** The share of the field's width before it. */
  start: number
  /** Pixels from the top of its group. */
  top: number
  size: CardSize
  /** Pixels, until it shows its card and while that rests. */
  height: number
  /** Its card is far from the screen: with a hundred of those, each frame would take twice as long. */
  isResting: boolean
  card: (note: LegacyNote) => ReactNode
  /** Without it, all cards are as high as they were meant to be. */
  onGrowth: ((size: CardSize, growth: number) => void) | undefined
}

/** The place of one card. It is there before the card, and keeps the list as long as it will be. */
export const VirtualCardSlot = memo(function VirtualCardSlot(props: VirtualCardSlotProps) {
  const { places, note, start, top, size, height, isResting, card, onGrowth } = props
  const slot = useRef<HTMLDivElement>(null)
  const [stage, reach] = useState(() => places.firstStageOf(note.id))
  useLayoutEffect(() => places.add(note.id, { stage, reach }), [places, note.id, stage])

  const isMounted = stage === 'shown'
  useLayoutEffect(() => {
    if (isMounted && onGrowth && slot.current)
      return cardHeights.watch(slot.current, { size, grown: onGrowth })
  }, [isMounted, size, onGrowth])
  return (
    <div
      ref={slot}
      className="card-slot"
      style={{
        insetInlineStart: `calc((100% + var(--card-gap)) * ${start})`,
        top,
        // Left to itself, the browser would let a card rest at the height that it had in another width.
        height: isMounted && !isResting ? undefined : height,
      }}
      data-resting={isResting || undefined}
      data-virtual-card-slot
      data-virtual-card-mounted={isMounted}
    >
      {stage !== 'empty' && card(note)}
    </div>
  )
})
