import type { Point } from './arcCurves.ts'

/** Frames, of which 60 make a second. Every move ends in the drawing at rest. */
export const duration = 40

/** What strokes do while an icon plays, as values over time. */
export interface Move {
  /** r: degrees. s: percent across and down. p: units right and down. e: how much of the line is drawn, in percent. */
  property: 'r' | 's' | 'p' | 'e'
  values: number[][]
  /** The point that stays where it is. */
  around: Point
  start: number
}

const middle: Point = [12, 12]
const move = (property: Move['property'], values: number[][], around = middle): Move => ({
  property,
  values,
  around,
  start: 0,
})

/** The strokes appear along their length. */
export const draw = () => move('e', [[0], [100]])

export const spin = (degrees = 360) => move('r', [[-degrees], [0]])

export const tilt = (around: Point, degrees: number) => move('r', [[0], [degrees], [0]], around)

/** To and fro, less each time. */
export function swing(around: Point, degrees = 14) {
  const shares = [0, 1, -0.7, 0.4, -0.2, 0]
  return move(
    'r',
    shares.map((share) => [degrees * share]),
    around,
  )
}

/** There, a little past the start on the way back, and home. */
export function lift(right: number, down: number) {
  const shares = [0, 1, -0.25, 0]
  return move(
    'p',
    shares.map((share) => [right * share, down * share]),
  )
}

const resize = (around: Point, sizes: Point[]) => move('s', sizes, around)
const evenly = (...sizes: number[]) => sizes.map((size): Point => [size, size])

export const pop = (around = middle) => resize(around, evenly(100, 84, 106, 100))

/** Out of nothing. */
export const grow = (around: Point) => resize(around, evenly(0, 112, 100))

export function squash(across: number, down: number) {
  const whole: Point = [100, 100]
  return resize(middle, [whole, [across, down], whole])
}

/** The same move, begun some frames later. */
export const later = (frames: number, { start, ...rest }: Move): Move => ({ ...rest, start: start + frames })
