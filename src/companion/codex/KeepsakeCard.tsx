/*
 * Renders a two-sided card as one button. The flip is React state, while the tilt bypasses
 * rendering: useTilt writes CSS variables straight onto the button from an animation frame. Both
 * meet in flip, which levels the card before turning it.
 */
import './keepsake.css'
import { type CSSProperties, type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import type { SpeciesId } from '../../contracts/companion/companion.ts'
import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'
import { textIn } from '../../texts/textPair.ts'
import { classes } from '../../ui/controls/classes.ts'
import type { CompanionStats } from '../catalogue/companionSpecies.ts'
import { CompanionMedia } from '../media/CompanionMedia.tsx'
import { attributeStyles } from './attributeStyles.ts'

interface KeepsakeCardProps {
  speciesId: SpeciesId
  form: number
  formCount: number
  name: string
  index: string
  lore: string
  locale: string
  stats: CompanionStats
}

/** A collectible card. It tilts towards the mouse, and a click flips it. */
export function KeepsakeCard(props: KeepsakeCardProps) {
  const { speciesId, form, formCount, name, index, lore, locale, stats } = props
  const text = textIn(locale)
  const [isFlipped, setFlipped] = useState(false)
  const { card, tilt, straighten } = useTilt()

  function flip() {
    // Drops a tilt frame that is still waiting and levels the card, so that the turn doesn't start
    // from the last mouse angle.
    straighten()
    setFlipped((before) => !before)
  }
  // Flips on the key press itself. Preventing the default stops the browser from also sending a
  // click for the key, which would flip the card straight back.
  function onKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter' && event.key !== ' ') return
    event.preventDefault()
    // A held key keeps sending keydown events. Their default is prevented as well, but only the
    // first one flips the card.
    if (!event.repeat) flip()
  }
  return (
    <button
      ref={card}
      type="button"
      className={classes('companion-keepsake-card', isFlipped && 'is-flipped')}
      aria-pressed={isFlipped}
      aria-label={
        isFlipped
          ? text({ en: `${name}, show front`, zh: `${name}，翻回正面` })
          : text({ en: `${name}, show card back`, zh: `${name}，查看卡背` })
      }
      onClick={flip}
      onKeyDown={onKeyDown}
      // Firefox triggers the click on releasing the space bar.
      onKeyUp={(event) => event.key === ' ' && event.preventDefault()}
      onPointerMove={tilt}
      onPointerLeave={straighten}
    >
      <span className="keepsake-turn">
        <span className="keepsake-face keepsake-front" aria-hidden={isFlipped}>
          <span className="keepsake-edition">
            QUENZO • COMPANION <span>No. {index}</span>
          </span>
          <span className="keepsake-name">
            <b>{name}</b>
            <span>
              {form}/{formCount}
            </span>
          </span>
          <span className="keepsake-picture">
            <CompanionMedia speciesId={speciesId} form={form} alt="" animate={false} loading="eager" />
          </span>
          <span className="keepsake-lore">{lore}</span>
          <span className="keepsake-stats">
            {attributeStyles.map(({ id, label, cardLabel, cardColour }) => (
              <span key={id} style={{ '--mark': cardColour } as CSSProperties}>
                <b>{stats[id]}</b>
                {text(cardLabel ? { ...label, en: cardLabel } : label)}
              </span>
            ))}
          </span>
          <span className="keepsake-foot">
            <span>{text({ en: 'A LITTLE COMPANION', zh: '相遇珍藏' })}</span>
            <span>{text({ en: 'TAP TO FLIP', zh: '点击翻面' })}</span>
          </span>
        </span>
        <span className="keepsake-face keepsake-back" aria-hidden={!isFlipped}>
          <img src="/logo.png" alt="Quenzo" />
          <b>QUENZO</b>
          <span>COMPANION CODEX</span>
          <small>
            {name}
            <br />
            No. {index} / {form}
          </small>
        </span>
      </span>
    </button>
  )
}

/**
 * The resting position: no rotation, and the tracked point in the middle. Its type also fixes the
 * four variables that write accepts.
 */
const straight = { '--card-rx': '0deg', '--card-ry': '0deg', '--card-mx': '50%', '--card-my': '50%' }

/** The tilt at the card's edges, in degrees. */
const steepest = 11

/**
 * Returns the card's ref and two handlers that share one pending frame. Each cancels that frame
 * before doing its work, so the latest pointer event wins.
 */
function useTilt() {
  const card = useRef<HTMLButtonElement>(null)
  const frame = useRef(0)
  // A frame that is waiting at unmount is dropped. Cancelling the initial 0 has no effect, because
  // frame ids are never zero.
  useEffect(() => () => cancelAnimationFrame(frame.current), [])

  function write(variables: typeof straight) {
    // Custom properties can't be assigned as fields of the style object, hence setProperty.
    // Nothing re-renders.
    for (const [name, value] of Object.entries(variables)) card.current?.style.setProperty(name, value)
  }
  return {
    card,
    tilt({ pointerType, clientX, clientY }: PointerEvent) {
      // Touches, pens and people who prefer reduced motion leave the card as it is.
      if (pointerType !== 'mouse' || prefersReducedMotion()) return
      cancelAnimationFrame(frame.current)
      // Measuring inside the frame limits the layout reads to one a frame, however many pointer
      // events arrive.
      frame.current = requestAnimationFrame(() => {
        if (!card.current) return
        const { left, top, width, height } = card.current.getBoundingClientRect()
        // The pointer's place as a percentage of the card. With left 100, width 200 and clientX
        // 250, x is 75, and --card-ry becomes 25 / 50 * 11 = 5.5deg.
        const x = ((clientX - left) / width) * 100
        const y = ((clientY - top) / height) * 100
        // The vertical sign is reversed: --card-rx is 11deg at the top edge, where y is 0, and
        // -11deg at the bottom edge.
        write({
          '--card-mx': `${x}%`,
          '--card-my': `${y}%`,
          '--card-rx': `${((y - 50) / 50) * -steepest}deg`,
          '--card-ry': `${((x - 50) / 50) * steepest}deg`,
        })
      })
    },
    straighten() {
      // Cancel before writing: a queued frame would otherwise tilt the card again after the
      // pointer has left.
      cancelAnimationFrame(frame.current)
      write(straight)
    },
  }
}
