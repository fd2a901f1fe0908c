import './floating.css'
import type { CSSProperties } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import { CompanionMedia } from '../media/CompanionMedia.tsx'
import { useShownCompanion } from '../state/useShownCompanion.ts'
import { useCompanion } from '../useCompanion.ts'
import { SparkFeedback } from './SparkFeedback.tsx'

/** The animated companion, with the Sparks that it has just earned. */
export function CompanionFigure({ compact }: { compact: boolean }) {
  const companion = useShownCompanion()
  const { feedback } = useCompanion()
  if (!companion) return null
  const { speciesId, form, name, size, animationsEnabled, soundEnabled } = companion
  const compactClass = compact && 'is-compact'
  return (
    <span
      className={classes('companion-floating-content', compactClass)}
      style={{ '--companion-display-size': `${size}px` } as CSSProperties}
    >
      <CompanionMedia
        speciesId={speciesId}
        form={form}
        alt={name}
        animate={animationsEnabled}
        cycleAnimations
        className={classes('companion-floating-media', compactClass)}
      />
      {!compact && <SparkFeedback feedback={feedback} soundEnabled={soundEnabled} />}
    </span>
  )
}
