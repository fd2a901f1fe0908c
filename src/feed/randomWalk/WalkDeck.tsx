import { inlineSign } from '../../platform/inlinePosition.ts'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'
import './deck.css'
import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from 'react'
import type { Note } from '../../contracts/notes/note.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import {
  type AnimatedNumber,
  useAnimatedNumber,
  useAnimatedStyle,
} from '../../ui/overlays/motion/AnimatedNumber.ts'
import type { Spring } from '../../ui/overlays/motion/motionTransition.ts'
import { cardAt, type Deck } from './deck.ts'
import { pullOutcome, trashDistance } from './pullOutcome.ts'
import { springs } from './springs.ts'
import { prepareText } from './useGradualText.ts'
import { useLeaving } from './useLeaving.ts'
import { type PulledCard, WalkCard } from './WalkCard.tsx'
import { walkHeading } from './walkText.ts'
import { type EndedPull, type Pull, watchPull } from './watchPull.ts'

interface WalkDeckProps {
  deck: Deck
  current: Note
  /** Not while the service is still busy with the last card. */
  canTrash: boolean
  onTurn: (by: 1 | -1) => void
  onTrash: (note: Note) => void
  onRead: (note: Note) => void
  onEdit: (note: Note) => void
}

/** The card on top, its neighbours below it, and what pulling it does. */
export function WalkDeck({ deck, current, canTrash, onTurn, onTrash, onRead, onEdit }: WalkDeckProps) {
  const { t } = useTranslation()
  const region = useRef<HTMLElement>(null)
  const { leaving, remove } = useLeaving(useMemo(() => [current], [current]))
  const pulled = useRef<PulledCard>(null)
  const spread = useAnimatedNumber()
  const drop = useAnimatedNumber()
  const [isReleaseTrash, setReleaseTrash] = useState(false)

  const follow = useEffectEvent(({ axis, distance }: Pull) => {
    pulled.current?.[axis].set(distance)
    if (axis === 'x') spread.set(distance)
    else if (canTrash) drop.set(Math.max(0, distance))
    setReleaseTrash(axis === 'y' && canTrash && distance > trashDistance)
  })
  const release = useEffectEvent((pull?: EndedPull) => {
    const isStill = prefersReducedMotion()
    const back = (number: AnimatedNumber | undefined, spring: Spring) =>
      void number?.animateTo(0, isStill ? { duration: 0, easing: 'linear' } : spring)
    back(pulled.current?.x, springs.card)
    back(pulled.current?.y, springs.card)
    back(spread, springs.sideCard)
    back(drop, springs.sideCard)
    setReleaseTrash(false)
    const outcome = pull && pullOutcome(pull)
    if (outcome === 'trash') onTrash(current)
    // The next card lies where lines end.
    else if (outcome) onTurn((outcome === 'next') === inlineSign() > 0 ? 1 : -1)
  })
  // On the deck, not on a card: the next one can be pulled while it still moves there.
  useLayoutEffect(() => {
    if (!region.current) return
    return watchPull(region.current, {
      onMove: (pull) => follow(pull),
      onEnd: (pull) => release(pull),
      onCancel: () => release(),
    })
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a leaving card takes the focus on a link in it away
  useEffect(() => {
    if (document.activeElement?.matches('.walk, [data-walk-card="leaving"] *'))
      region.current?.focus({ preventScroll: true })
  }, [current])

  const [next, previous] = [cardAt(deck, 1), cardAt(deck, -1)]
  useEffect(() => {
    const controller = new AbortController()
    for (const note of [next, previous]) if (note) void prepareText(note.content, controller.signal)
    return () => controller.abort()
  }, [next, previous])

  const heading = walkHeading(current)
  return (
    <section
      ref={region}
      className="walk-deck"
      aria-label={heading}
      aria-roledescription="carousel"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: Enter reads the card on top
      tabIndex={0}
      onKeyDown={({ key, target, currentTarget }) => {
        if (key === 'Enter' && target === currentTarget) onRead(current)
      }}
    >
      <SideCard deck={deck} by={-1} spread={spread} onTurn={onTurn} />
      <SideCard deck={deck} by={1} spread={spread} onTurn={onTurn} />
      <div ref={useAnimatedStyle(drop, opacityOf)} className="walk-trash-hint" aria-hidden="true">
        <div
          ref={useAnimatedStyle(drop, scaleOf)}
          className="walk-trash-label"
          data-ready={isReleaseTrash || undefined}
        >
          <Icon icon="tabler:trash" width={18} />
          {t(isReleaseTrash ? 'release-to-delete' : 'swipe-down-to-delete')}
        </div>
      </div>
      {[...leaving, current].map((note) => {
        const isCurrent = note === current
        return (
          <WalkCard
            key={note.id}
            note={note}
            pulled={pulled}
            direction={deck.direction}
            isLeaving={!isCurrent}
            isTaken={!deck.notes.some(({ id }) => id === note.id)}
            onGone={() => remove(note.id)}
            onRead={() => onRead(current)}
            onEdit={() => onEdit(current)}
          />
        )
      })}
      <p role="status" className="sr-only">
        {heading}
      </p>
    </section>
  )
}

const opacityOf = (drop: number) => ({ opacity: String(Math.min(drop / trashDistance, 1)) })
const scaleOf = (drop: number) => ({ transform: `scale(${0.88 + Math.min(drop / 800, 0.12)})` })

/** The more the card on top is pulled aside, the further its neighbours spread. */
const spreadOf = (by: 1 | -1) => (pulled: number) => {
  const side = by * inlineSign()
  const distance = Math.abs(pulled)
  const x = side * (25 + 0.12 * distance)
  const tilt = side * (5 + 0.018 * distance)
  const scale = 1 - Math.min(distance / 2400, 0.06)
  return { transform: `translate(${x}px, ${8 + 0.03 * distance}px) rotate(${tilt}deg) scale(${scale})` }
}
const spreads = { [-1]: spreadOf(-1), 1: spreadOf(1) }

interface SideCardProps {
  deck: Deck
  by: 1 | -1
  spread: AnimatedNumber
  onTurn: (by: 1 | -1) => void
}

/** The card before or after the one on top. */
function SideCard({ deck, by, spread, onTurn }: SideCardProps) {
  const { t } = useTranslation()
  const style = useAnimatedStyle(spread, spreads[by])
  const note = cardAt(deck, by)
  if (!note) return null
  return (
    <button
      ref={style}
      type="button"
      className="walk-side-card"
      data-side={by < 0 ? 'start' : 'end'}
      data-about="turning"
      // Phones show only its edge, without the text.
      aria-label={t('focus-note', { heading: walkHeading(note) })}
      onClick={() => onTurn(by)}
    >
      <span key={note.id} className="walk-side-text">
        <small>{t(note.type === 'NOTE' ? 'note' : 'quenzo')}</small>
        <bdi>{walkHeading(note)}</bdi>
      </span>
    </button>
  )
}
