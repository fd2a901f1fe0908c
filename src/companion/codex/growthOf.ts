import type { CompanionAdoption } from '../../contracts/companion/companion.ts'

type CompanionStatus = 'growing' | 'paused' | 'complete'

/** Undefined for a species that nobody has adopted. */
export function statusOf(adoption?: CompanionAdoption): CompanionStatus | undefined {
  if (!adoption) return undefined
  if (adoption.completedAt) return 'complete'
  return adoption.active ? 'growing' : 'paused'
}

/** How far a companion has come towards its next milestone, in Sparks and in lit segments of ten. */
export function growthOf({ completedAt, thresholds, currentForm, experience }: CompanionAdoption) {
  const place = completedAt ? thresholds.length - 1 : Math.min(currentForm, thresholds.length) - 1
  const target = thresholds[place] ?? 1
  const percent = Math.min(100, (experience / target) * 100)
  return { target, litSegments: Math.ceil(percent / 10) }
}
