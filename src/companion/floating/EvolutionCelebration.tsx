import './celebration.css'
import { useEffect, useEffectEvent, useState } from 'react'
import { createPortal } from 'react-dom'
import type { SpeciesId } from '../../contracts/companion/companion.ts'
import { textIn } from '../../texts/textPair.ts'
import { useOverlayBack } from '../../ui/controls/back/useOverlayBack.tsx'
import { useLanguageTag } from '../catalogue/companionLanguage.ts'
import { CompanionMedia } from '../media/CompanionMedia.tsx'

interface EvolutionCelebrationProps {
  speciesId: SpeciesId
  /** The new form, from 1. */
  form: number
  name: string
  /** Whether this is the last form. */
  isComplete: boolean
  onClose: () => void
}

/** Milliseconds until the next phase, if the clip does not play or end. */
const longestEvolution = 6500

const modifiers = new Set(['Shift', 'Control', 'Alt', 'AltGraph', 'Meta', 'CapsLock'])

/**
 * Shows the change to a new form above the whole page. It never takes the focus: typing closes it, and the keys still
 * reach the text field.
 */
export function EvolutionCelebration(props: EvolutionCelebrationProps) {
  const { speciesId, form, name, isComplete, onClose } = props
  const text = textIn(useLanguageTag())
  const [phase, setPhase] = useState<'evolution' | 'idle'>('evolution')
  useOverlayBack(true, onClose)

  useEffect(() => {
    const timer = setTimeout(() => setPhase('idle'), longestEvolution)
    return () => clearTimeout(timer)
  }, [])

  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (modifiers.has(event.key)) return
    // Otherwise Escape would also close the overlay below.
    if (event.key === 'Escape') event.stopPropagation()
    onClose()
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => onKeyDown(event)
    window.addEventListener('keydown', listener, true)
    return () => window.removeEventListener('keydown', listener, true)
  }, [])

  const journey = isComplete
    ? text({ en: 'This journey is complete.', zh: '这段陪伴，完整了。' })
    : text({ en: 'A quiet new form.', zh: '悄悄长大了一点。' })
  return createPortal(
    // biome-ignore lint/a11y/useKeyWithClickEvents: every key closes it, wherever the focus is
    <div
      role="dialog"
      aria-live="polite"
      aria-label={text({
        en: 'Companion evolution. Click anywhere to close.',
        zh: '萌伴进化，点击任意位置关闭',
      })}
      className="companion-evolution-celebration"
      data-phase={phase}
      data-above-layers
      // Keeps the focus in the text field.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onClose}
    >
      <div className="companion-evolution-glow" />
      <CompanionMedia
        speciesId={speciesId}
        form={form}
        alt={name}
        evolution={phase === 'evolution'}
        // Without it, nothing is visible until the loop has loaded.
        showPoster={phase === 'idle'}
        className="companion-evolution-media"
        onEnded={phase === 'evolution' ? () => setPhase('idle') : undefined}
      />
      <p className="companion-evolution-copy">
        <b>{name}</b>
        {phase === 'idle' ? text({ en: 'Click anywhere to continue', zh: '点击任意位置继续' }) : journey}
      </p>
    </div>,
    document.body,
  )
}
