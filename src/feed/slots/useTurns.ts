import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { cardHeights } from './CardHeights.ts'
import { Turns, type Work } from './Turns.ts'

export interface WantedCard {
  note: LegacyNote
  /** Pixels between it and the screen. */
  distance: number
}

/** Pixels from the screen within which a card is about to be seen. */
const urgentDistance = 600
/** What the first screen shows is drawn at once. */
const firstTurn = 8

const idsOf = (cards: readonly WantedCard[]) => cards.map(({ note }) => note.id)

/**
 * Lets the wanted cards be drawn one by one, the first ones first. All at once would hold up the scrolling, and who
 * scrolls on without a pause must see cards too. Answers the ids of the notes that have had their turn.
 */
export function useTurns(
  wanted: readonly WantedCard[],
  prepare?: (note: LegacyNote) => void,
): ReadonlySet<string> {
  const [done, setDone] = useState<ReadonlySet<string>>(new Set())
  if (done.size === 0 && wanted.length > 0) setDone(new Set(idsOf(wanted.slice(0, firstTurn))))

  const latest = useRef({ wanted, done, prepare })
  const [turns] = useState(() => {
    function draw(id: string) {
      const { wanted, done } = latest.current
      setDone(new Set([...idsOf(wanted).filter((other) => done.has(other)), id]))
    }
    return new Turns((): Work | undefined => {
      const { wanted, done, prepare } = latest.current
      const next = wanted.find(({ note }) => !done.has(note.id))
      return (
        next && {
          isUrgent: next.distance < urgentDistance,
          steps: [
            () => prepare?.(next.note),
            () => cardHeights.holdBack(() => flushSync(() => draw(next.note.id))),
            () => cardHeights.catchUp(),
          ],
        }
      )
    })
  })
  useLayoutEffect(() => {
    latest.current = { wanted, done, prepare }
    turns.start()
  })
  useEffect(() => () => turns.stop(), [turns])
  return done
}
