import { lerp, radians } from './numbers.ts'

/** Where the face looks, in degrees. */
export interface MascotGaze {
  yaw: number
  pitch: number
  roll: number
}

export interface EyeShape {
  w: number
  h: number
  /** Degrees. */
  tilt?: number
  /** From 0 to 1. */
  open: number
}

export type Eyes = readonly [EyeShape, EyeShape]

export const eye = (w: number, h: number, tilt = 0, open = 1): EyeShape => ({ w, h, tilt, open })

export const eyePair = (w: number, h: number, tilt = 0, open = 1): Eyes => [
  eye(w, h, tilt, open),
  eye(w, h, -tilt, open),
]

export function blendEyes(from: Eyes, to: Eyes, t: number): Eyes {
  const blend = (a: EyeShape, b: EyeShape) =>
    eye(lerp(a.w, b.w, t), lerp(a.h, b.h, t), lerp(a.tilt ?? 0, b.tilt ?? 0, t), lerp(a.open, b.open, t))
  return [blend(from[0], to[0]), blend(from[1], to[1])]
}

export const blendGazes = (from: MascotGaze, to: MascotGaze, t: number): MascotGaze => ({
  yaw: lerp(from.yaw, to.yaw, t),
  pitch: lerp(from.pitch, to.pitch, t),
  roll: lerp(from.roll, to.roll, t),
})

/** Where an eye lies on the screen: its centre, its horizontal axis (a, b) and its vertical one (c, d). */
interface EyePlacement {
  x: number
  y: number
  a: number
  b: number
  c: number
  d: number
  /** Positive towards the viewer. */
  depth: number
}

type Vector = readonly [x: number, y: number, z: number]

/** Turns two axes about the third. */
function turn(p: Vector, q: Vector, degrees: number): [Vector, Vector] {
  const [cos, sin] = [Math.cos(radians(degrees)), Math.sin(radians(degrees))]
  return [
    [p[0] * cos + q[0] * sin, p[1] * cos + q[1] * sin, p[2] * cos + q[2] * sin],
    [q[0] * cos - p[0] * sin, q[1] * cos - p[1] * sin, q[2] * cos - p[2] * sin],
  ]
}

/** Puts the eyes on a sphere that turns with the gaze. `split` is the angle between an eye and the face's middle. */
export function projectEyes(
  { yaw, pitch, roll }: MascotGaze,
  scale: number,
  split = 15.46,
): [EyePlacement, EyePlacement] {
  let forward: Vector = [0, 0, 1]
  let right: Vector = [1, 0, 0]
  let up: Vector = [0, 1, 0]
  ;[forward, right] = turn(forward, right, yaw)
  ;[up, forward] = turn(up, forward, pitch)
  ;[right, up] = turn(right, up, roll)
  const place = (side: number): EyePlacement => {
    const [centre, across] = turn(forward, right, split * side)
    return {
      x: centre[0] * scale,
      y: centre[1] * scale,
      a: across[0],
      b: across[1],
      c: up[0],
      d: up[1],
      depth: centre[2],
    }
  }
  return [place(-1), place(1)]
}
