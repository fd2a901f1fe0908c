import { QuenzoGuideMascot, type QuenzoGuideMascotProps } from '../../mascot/QuenzoGuideMascot.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { useFloatingSize } from '../state/useFloatingSize.ts'
import { useCompanion } from '../useCompanion.ts'

const CompanionFigure = onDemand(async () => (await import('./CompanionFigure.tsx')).CompanionFigure)

interface FloatingCompanionProps extends Pick<QuenzoGuideMascotProps, 'followPointer' | 'fixedLook'> {
  /** The mascot's animation, if there is no companion. */
  fallbackAnimation?: QuenzoGuideMascotProps['animation']
  /** 36 pixels wide, without the Sparks. */
  compact?: boolean
}

/** The companion beside the notes, or the mascot if there is none. */
export function FloatingCompanion({ fallbackAnimation, compact = false, ...mascot }: FloatingCompanionProps) {
  const hasCompanion = useFloatingSize() !== undefined
  // Otherwise the mascot would flash before the companion appears.
  if (useCompanion().isUndecided) return null
  if (hasCompanion) return <CompanionFigure compact={compact} />
  return <QuenzoGuideMascot {...mascot} animation={fallbackAnimation} ambient pointerWander={0.14} />
}
