import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { Turns } from './Turns.ts'

export interface WantedCard {
  note: LegacyNote
  /** Pixels between it and the screen. */
  distance: number
}

/** A card is built out of sight first: to lay it out takes as long again, and the next frame would have to do that. */
export type CardStage = 'empty' | 'built' | 'shown'

interface Place {
  stage: CardStage
  reach: (stage: CardStage) => void
}

/** The places that cards are drawn in. Each knows how far its card is: the whole list need not be drawn again for it. */
export interface CardPlaces {
  /** How a place begins that comes onto the page. */
  firstStageOf(noteId: string): CardStage
  /** Answers the function that must be called when the place changes or goes. */
  add(noteId: string, place: Place): () => void
}

/** Pixels from the screen within which a card is about to be seen. */
const urgentDistance = 600
/** What the first screen shows is drawn at once. */
const firstTurn = 8

/**
 * Lets the wanted cards be drawn one by one, the first ones first. All at once would hold up the scrolling, and who
 * scrolls on without a pause must see cards too.
 */
export function useTurns(wanted: readonly WantedCard[], prepare?: (note: LegacyNote) => void): CardPlaces {
  const [atOnce, setAtOnce] = useState<Set<string>>()
  if (!atOnce && wanted.length > 0) setAtOnce(new Set(wanted.slice(0, firstTurn).map(({ note }) => note.id)))

  const latest = useRef({ wanted, prepare })
  const [known] = useState(() => new Map<string, Place>())
  const [turns] = useState(() => {
    const reach = (place: Place, stage: CardStage) => () => flushSync(() => place.reach(stage))
    return new Turns(() => {
      const { wanted, prepare } = latest.current
      for (const { note, distance } of wanted) {
        const place = known.get(note.id)
        if (!place || place.stage === 'shown') continue
        const steps = [() => prepare?.(note), reach(place, 'built'), reach(place, 'shown')]
        return { isUrgent: distance < urgentDistance, steps }
      }
      return undefined
    })
  })
  useLayoutEffect(() => {
    latest.current = { wanted, prepare }
    turns.start()
  })
  useEffect(() => () => turns.stop(), [turns])

  return useMemo(
    () => ({
      // A card that moves to another day of a timeline has been drawn at its old place.
      firstStageOf: (noteId) => (atOnce?.has(noteId) ? 'shown' : (known.get(noteId)?.stage ?? 'empty')),
      add(noteId, place) {
        known.set(noteId, place)
        return () => {
          known.delete(noteId)
          // When people come back to it, it is drawn in its turn.
          atOnce?.delete(noteId)
        }
      },
    }),
    [known, atOnce],
  )
}
