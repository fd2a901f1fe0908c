/*
 * Completes a clip's partial pose with the resting values, then lays a hover over it if asked.
 */
import { type Pose, rest } from '../figure/pose.ts'
import type { Movement } from './movement.ts'
import { wave } from './time.ts'

/** A companion that hovers beats its wings in every clip. */
export function poseAt(movement: Movement, time: number, afloat = false): Pose {
  const pose = { ...rest, ...movement.pose(time) }
  if (!afloat) return pose
  const beat = 30 * wave((time * 2) % 1)
  // Both waves are 0 at times 0 and 1, so hovering leaves a clip's ends unchanged.
  return {
    ...pose,
    hop: pose.hop * 0.8 + 0.22 * wave(time),
    tail: pose.tail + 5 * wave(time),
    arms: [pose.arms[0] + beat, pose.arms[1] + beat],
  }
}
