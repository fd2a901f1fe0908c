import './floating.css'
import type { CSSProperties } from 'react'
import { QuenzoGuideMascot, type QuenzoGuideMascotProps } from '../../mascot/QuenzoGuideMascot.tsx'
import { classes } from '../../ui/controls/classes.ts'
import { CompanionMedia } from '../media/CompanionMedia.tsx'
import { useShownCompanion } from '../state/useShownCompanion.ts'
import { useCompanion } from '../useCompanion.ts'
import { SparkFeedback } from './SparkFeedback.tsx'

interface FloatingCompanionProps extends Pick<QuenzoGuideMascotProps, 'followPointer' | 'fixedLook'> {
  /** What the mascot does, which stands in where there is no companion. */
  fallbackAnimation?: QuenzoGuideMascotProps['animation']
  /** 36 pixels large, and without the Sparks. */
  compact?: boolean
}

/** The companion that stands beside the notes, or the mascot. */
export function FloatingCompanion({ fallbackAnimation, compact = false, ...mascot }: FloatingCompanionProps) {
  const companion = useShownCompanion()
  const { feedback } = useCompanion()
  if (!companion) {
    return <QuenzoGuideMascot {...mascot} animation={fallbackAnimation} ambient pointerWander={0.14} />
  }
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
