import type { CompanionAdoption } from '../../contracts/companion/companion.ts'

type CompanionStatus = 'growing' | 'paused' | 'complete'

/** Returns undefined for a species that is not adopted. */
export function statusOf(adoption?: CompanionAdoption): CompanionStatus | undefined {
  if (!adoption) return undefined
  if (adoption.completedAt) return 'complete'
  return adoption.active ? 'growing' : 'paused'
}

/** Returns the Sparks needed for the next milestone, and the progress as a number of lit segments out of ten. */
export function growthOf({ completedAt, thresholds, currentForm, experience }: CompanionAdoption) {
  const place = completedAt ? thresholds.length - 1 : Math.min(currentForm, thresholds.length) - 1
  const target = thresholds[place] ?? 1
  const percent = Math.min(100, (experience / target) * 100)
  return { target, litSegments: Math.ceil(percent / 10) }
}
