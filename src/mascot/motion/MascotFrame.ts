import type { ArcStroke } from '../geometry/orbits.ts'
import type { Point } from '../geometry/outlines.ts'
import type { MascotDot } from '../poses/MascotPose.ts'

type Matrix = readonly [a: number, b: number, c: number, d: number, e: number, f: number]

interface Disc extends Point {
  r: number
}

/** Everything that is drawn at one moment, in drawing units. */
export interface MascotFrame {
  bodyPath: string
  bodyAlpha: number
  /** The middle of the body and how far it reaches, for its shadow. */
  body: Disc
  eyes: { d: string; matrix: Matrix; alpha: number }[]
  cheeks: (Disc & { alpha: number })[]
  dots: MascotDot[]
  dotsBehind: boolean
  arcs: ArcStroke[]
  notif?: Disc
  /** The gap that the badge cuts out of the body. */
  notch?: Disc
}
