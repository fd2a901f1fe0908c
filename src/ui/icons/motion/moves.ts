import type { Point } from './parsePath.ts'

/** In frames, at 60 per second. Every move ends at rest. */
export const duration = 40

/** Keyframes of one property. */
export interface Move {
  /** r: rotation in degrees. s: scale x and y in percent. p: offset x and y. e: drawn length in percent. */
  property: 'r' | 's' | 'p' | 'e'
  values: number[][]
  /** The origin of rotation and scaling. */
  origin: Point
  start: number
}

const center: Point = [12, 12]
const move = (property: Move['property'], values: number[][], origin = center): Move => ({
  property,
  values,
  origin,
  start: 0,
})

/** Draws the strokes along their length. */
export const draw = () => move('e', [[0], [100]])

export const spin = (degrees = 360) => move('r', [[-degrees], [0]])

export const tilt = (origin: Point, degrees: number) => move('r', [[0], [degrees], [0]], origin)

/** A damped swing. */
export function swing(origin: Point, degrees = 14) {
  const factors = [0, 1, -0.7, 0.4, -0.2, 0]
  return move(
    'r',
    factors.map((factor) => [degrees * factor]),
    origin,
  )
}

/** Moves away and back, with a slight overshoot. */
export function lift(x: number, y: number) {
  const factors = [0, 1, -0.25, 0]
  return move(
    'p',
    factors.map((factor) => [x * factor, y * factor]),
  )
}

const resize = (origin: Point, sizes: Point[]) => move('s', sizes, origin)
const uniform = (...sizes: number[]) => sizes.map((size): Point => [size, size])

export const pop = (origin = center) => resize(origin, uniform(100, 84, 106, 100))

/** Scales up from zero. */
export const grow = (origin: Point) => resize(origin, uniform(0, 112, 100))

export function squash(x: number, y: number) {
  const full: Point = [100, 100]
  return resize(center, [full, [x, y], full])
}

/** Delays a move by some frames. */
export const delay = (frames: number, { start, ...rest }: Move): Move => ({ ...rest, start: start + frames })
