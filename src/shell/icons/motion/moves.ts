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

export const draw = () => move('e', [[0], [100]])
export const spin = (degrees = 360, around = middle) => move('r', [[-degrees], [0]], around)
export const swing = (around: Point, degrees = 14) =>
  move(
    'r',
    [0, 1, -0.7, 0.4, -0.2, 0].map((share) => [degrees * share]),
    around,
  )
export const tilt = (around: Point, degrees: number) => move('r', [[0], [degrees], [0]], around)
/** There, a little past the start on the way back, and home. */
export const lift = (right: number, down: number) =>
  move(
    'p',
    [0, 1, -0.25, 0].map((share) => [right * share, down * share]),
  )
export const pop = (around = middle) =>
  move(
    's',
    [
      [100, 100],
      [84, 84],
      [106, 106],
      [100, 100],
    ],
    around,
  )
export const grow = (around: Point) =>
  move(
    's',
    [
      [0, 0],
      [112, 112],
      [100, 100],
    ],
    around,
  )
export const squash = (across: number, down: number, around = middle) =>
  move(
    's',
    [
      [100, 100],
      [across, down],
      [100, 100],
    ],
    around,
  )

/** The same move, begun some frames later. */
export const later = (frames: number, { start, ...rest }: Move): Move => ({ ...rest, start: start + frames })
