import { QuenzoGuideMascot, type QuenzoGuideMascotProps } from '../../mascot/QuenzoGuideMascot.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { useFloatingSize } from '../state/useFloatingSize.ts'
import { useCompanion } from '../useCompanion.ts'

const CompanionFigure = onDemand(async () => (await import('./CompanionFigure.tsx')).CompanionFigure)

interface FloatingCompanionProps extends Pick<QuenzoGuideMascotProps, 'followPointer' | 'fixedLook'> {
  /** What the mascot does, which stands in where there is no companion. */
  fallbackAnimation?: QuenzoGuideMascotProps['animation']
  /** 36 pixels large, and without the Sparks. */
  compact?: boolean
}

/** The companion that stands beside the notes, or the mascot. */
export function FloatingCompanion({ fallbackAnimation, compact = false, ...mascot }: FloatingCompanionProps) {
  const hasCompanion = useFloatingSize() !== undefined
  // The mascot would show for a moment, and then make way.
  if (useCompanion().isUndecided) return null
  if (hasCompanion) return <CompanionFigure compact={compact} />
  return <QuenzoGuideMascot {...mascot} animation={fallbackAnimation} ambient pointerWander={0.14} />
}
