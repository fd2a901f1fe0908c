import { type CSSProperties, memo, useLayoutEffect, useRef } from 'react'
import type { Note } from '../../contracts/notes/note.ts'
import { startOfText } from '../../contracts/startOfText.ts'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import type { AmbientSlot } from './ambientSlots.ts'
import { springs, timingOf } from './springs.ts'
import { plainExcerpt, walkHeading } from './walkText.ts'

interface AmbientNoteCardProps {
  note: Note
  /** Missing where the cards lie in a row. */
  slot?: AmbientSlot
  /** It says something similar to the current card. */
  isRelated: boolean
  /** Of the last move through the deck. */
  direction: 1 | -1
  isLeaving?: boolean
  onSelect: (note: Note) => void
  /** Called once a leaving card is out of sight. */
  onGone?: (id: string) => void
}

/** A small card that floats around the current one. Memoized with stable callbacks, as every move renders its parent. */
export const AmbientNoteCard = memo(function AmbientNoteCard(props: AmbientNoteCardProps) {
  const { note, slot, isRelated, isLeaving = false, onSelect } = props
  const { t } = useTranslation()
  const heading = walkHeading(note)
  const kind = t(note.type === 'NOTE' ? 'note' : 'quenzo')
  return (
    <button
      ref={useFloating(props)}
      type="button"
      className="walk-ambient"
      style={slot && styleOf(slot)}
      aria-label={t('focus-note', { heading })}
      inert={isLeaving}
      onClick={() => onSelect(note)}
    >
      <small>{isRelated ? `${t('related')} · ${kind}` : kind}</small>
      <strong dir="auto">{heading}</strong>
      <span>{startOfText(plainExcerpt(note), 100)}</span>
    </button>
  )
})

/** The style sheet makes a transform of these, and another one under the pointer. */
const styleOf = ({ x, y, tilt, scale }: AmbientSlot): CSSProperties & Record<`--${string}`, string> => ({
  '--x': `${x}vw`,
  '--y': `${y}vh`,
  '--tilt': `${tilt}deg`,
  '--scale': String(scale),
})

const transformOf = ({ x, y, tilt, scale }: AmbientSlot) =>
  `translate(-50%, -50%) translate(${x}vw, ${y}vh) rotate(${tilt}deg) scale(${scale})`

/** Lets a card float in from the middle, and out to the edge. */
function useFloating({ note, slot, direction, isLeaving = false, onGone }: AmbientNoteCardProps) {
  const card = useRef<HTMLButtonElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a card that stays moves by its transition alone
  useLayoutEffect(() => {
    const element = card.current
    if (!element || !slot) return
    const timing = prefersReducedMotion() ? { duration: 1 } : timingOf(springs.floatingCard)
    const side = slot.x < 0 ? -1 : 1
    if (!isLeaving) {
      const from = {
        x: slot.x - 7 * side + 3 * direction,
        y: slot.y + 2,
        tilt: slot.tilt - 4 * direction,
        scale: slot.scale * 0.94,
      }
      element.animate([{ transform: transformOf(from), opacity: 0 }, {}], timing)
      return
    }
    const to = {
      x: slot.x + 12 * side - 2 * direction,
      y: slot.y - 3,
      tilt: slot.tilt + 7 * side,
      scale: slot.scale * 0.9,
    }
    const leaving = element.animate([{ transform: transformOf(to), opacity: 0 }], {
      ...timing,
      fill: 'forwards',
    })
    leaving.finished.then(() => onGone?.(note.id)).catch(() => {})
    return () => leaving.cancel()
  }, [isLeaving])
  return card
}
