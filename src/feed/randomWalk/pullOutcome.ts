import type { EndedPull } from './watchPull.ts'

/** Pixels that a card must be pulled down to be trashed. */
export const trashDistance = 100
const trashSpeed = 650
const turnDistance = 70
const turnSpeed = 450

/** What a released card does. */
export function pullOutcome({
  axis,
  distance,
  velocity,
}: EndedPull): 'trash' | 'next' | 'previous' | undefined {
  if (axis === 'y') return distance > trashDistance || velocity > trashSpeed ? 'trash' : undefined
  if (Math.abs(distance) <= turnDistance && Math.abs(velocity) <= turnSpeed) return undefined
  return distance < 0 ? 'next' : 'previous'
}
