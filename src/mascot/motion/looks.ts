import { lerp } from '../geometry/numbers.ts'

/** Where the figure looks, over the gaze of its pose. */
export interface MascotLook {
  /** Degrees. */
  yaw: number
  pitch: number
  /** Weight of yaw and pitch against the pose's own, from 0 to 1. */
  mix: number
  /** Degrees by which the face is turned away: 180 shows the back of the head. */
  spin: number
  /** How much the gaze wanders by itself, from 0 to 1. */
  wander: number
}

/** A direction from -1 to 1 on both axes: right and down are positive. */
export interface LookTarget {
  nx: number
  ny: number
}

export const neutralLook: MascotLook = { yaw: 0, pitch: 0, mix: 0, spin: 0, wander: 1 }

/** `tour` 0 is a face that begins a whole turn, 1 one that looks at its target. */
export const targetLook = (nx: number, ny: number, tour: number, pointer: boolean): MascotLook => ({
  yaw: -26 + 16 * nx,
  pitch: 10 - 13 * ny,
  mix: tour,
  spin: 360 * (1 - tour),
  wander: pointer ? 0 : 1,
})

export const directionLook = ({ nx, ny }: LookTarget) => targetLook(nx, ny, 1, false)

export const spinLook = (spin: number): MascotLook => ({ yaw: 0, pitch: 0, mix: 0, spin, wander: 0 })

/** Turns the face the shorter way round. */
export function blendLooks(from: MascotLook, to: MascotLook, t: number): MascotLook {
  const turns = Math.round((to.spin - from.spin) / 360)
  return {
    yaw: lerp(from.yaw, to.yaw, t),
    pitch: lerp(from.pitch, to.pitch, t),
    mix: lerp(from.mix, to.mix, t),
    spin: lerp(from.spin + 360 * turns, to.spin, t),
    wander: lerp(from.wander, to.wander, t),
  }
}
