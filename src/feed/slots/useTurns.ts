import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'
import { Turns } from './Turns.ts'

export interface WantedCard {
  note: LegacyNote
  /** Pixels between it and the screen. */
  distance: number
}

/** A card is built out of sight first: to lay it out takes as long again, and the next frame would have to do that. */
export type CardStage = 'built' | 'shown'

/** By the notes' ids. Those that are missing have not had their turn. */
type CardStages = ReadonlyMap<string, CardStage>

/** Pixels from the screen within which a card is about to be seen. */
const urgentDistance = 600
/** What the first screen shows is drawn at once. */
const firstTurn = 8

/** Without the cards that are wanted no more. */
function withStage(
  stages: CardStages,
  wanted: readonly WantedCard[],
  id: string,
  stage: CardStage,
): CardStages {
  const ids = new Set(wanted.map(({ note }) => note.id))
  return new Map([...stages].filter(([other]) => ids.has(other))).set(id, stage)
}

/**
 * Lets the wanted cards be drawn one by one, the first ones first. All at once would hold up the scrolling, and who
 * scrolls on without a pause must see cards too.
 */
export function useTurns(wanted: readonly WantedCard[], prepare?: (note: LegacyNote) => void): CardStages {
  const [stages, setStages] = useState<CardStages>(new Map())
  if (stages.size === 0 && wanted.length > 0) {
    setStages(new Map(wanted.slice(0, firstTurn).map(({ note }) => [note.id, 'shown'])))
  }

  const latest = useRef({ wanted, stages, prepare })
  const [turns] = useState(() => {
    const reach = (id: string, stage: CardStage) => () =>
      flushSync(() => setStages((before) => withStage(before, latest.current.wanted, id, stage)))
    return new Turns(() => {
      const { wanted, stages, prepare } = latest.current
      const next = wanted.find(({ note }) => stages.get(note.id) !== 'shown')
      if (!next) return undefined
      const { note, distance } = next
      const steps = [() => prepare?.(note), reach(note.id, 'built'), reach(note.id, 'shown')]
      return { isUrgent: distance < urgentDistance, steps }
    })
  })
  useLayoutEffect(() => {
    latest.current = { wanted, stages, prepare }
    turns.start()
  })
  useEffect(() => () => turns.stop(), [turns])
  return stages
}
