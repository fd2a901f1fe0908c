import type { Pose } from '../figure/pose.ts'

/** A clip: it begins and ends at rest, so that any other can follow. */
export interface Movement {
  seconds: number
  /** `time` runs from 0 to 1. */
  pose: (time: number) => Partial<Pose>
  /** What floats around the creature meanwhile. */
  signs?: (time: number) => string
}
