import { lerp } from './numbers.ts'

export interface Point {
  x: number
  y: number
}

/** The outline of the body. Lengths are in body units: the resting body has the radius 1. */
export interface MascotSilhouette {
  /** Distances from the centre in 64 directions, clockwise from the right. */
  radii: readonly number[]
  /** Radians. */
  rot: number
  cx: number
  cy: number
  /** Stretch. */
  sx: number
  sy: number
}

const sampleCount = 64

/** The directions in which outlines are sampled. */
export const directions: readonly Point[] = Array.from({ length: sampleCount }, (_, index) => {
  const angle = (index / sampleCount) * 2 * Math.PI
  return { x: Math.cos(angle), y: Math.sin(angle) }
})

export const sampleRadii = (radius: (direction: Point) => number) => directions.map(radius)

export const outlineOf = (
  radii: readonly number[],
  overrides?: Partial<MascotSilhouette>,
): MascotSilhouette => ({ radii, rot: 0, cx: 0, cy: 0, sx: 1, sy: 1, ...overrides })

const unitRadii = directions.map(() => 1)

export const circleOutline = (radius: number, overrides?: Partial<MascotSilhouette>) =>
  outlineOf(radius === 1 ? unitRadii : directions.map(() => radius), overrides)

/**
 * Each outline keeps its own rotation while one fades into the other. Between two rotations there is a shorter way, and a
 * body that spins would jump whenever that way changes sides.
 */
export function blendOutlines(a: MascotSilhouette, b: MascotSilhouette, t: number): MascotSilhouette {
  const turn = a.rot - b.rot
  const target =
    turn === 0
      ? b.radii
      : b.radii.map((_, index) => radiusAt(b.radii, (index / sampleCount) * 2 * Math.PI + turn))
  return {
    radii: blendRadii(a.radii, target, t),
    rot: a.rot,
    cx: lerp(a.cx, b.cx, t),
    cy: lerp(a.cy, b.cy, t),
    sx: lerp(a.sx, b.sx, t),
    sy: lerp(a.sy, b.sy, t),
  }
}

export const blendRadii = (a: readonly number[], b: readonly number[], t: number) =>
  a === b ? a : a.map((radius, index) => lerp(radius, b[index] ?? 1, t))

/** The same turn in radians, as one of at most half a turn. */
export const shorterTurn = (angle: number) => angle - 2 * Math.PI * Math.round(angle / (2 * Math.PI))

/** Writes the outline's points into `points`, which each frame uses again. */
export function outlinePoints(
  { radii, rot, cx, cy, sx, sy }: MascotSilhouette,
  scale: number,
  points: Point[] = [],
): Point[] {
  const [cos, sin] = [Math.cos(rot), Math.sin(rot)]
  directions.forEach((direction, index) => {
    const radius = radii[index] ?? 1
    const x = radius * (direction.x * cos - direction.y * sin)
    const y = radius * (direction.x * sin + direction.y * cos)
    points[index] ??= { x: 0, y: 0 }
    points[index].x = (x * sx + cx) * scale
    points[index].y = (y * sy + cy) * scale
  })
  return points
}

/** The outline's radius in any direction, in radians. */
export function radiusAt(radii: readonly number[], angle: number): number {
  const turns = angle / (2 * Math.PI)
  const position = (turns - Math.floor(turns)) * sampleCount
  const index = Math.floor(position) % sampleCount
  return lerp(radii[index] ?? 1, radii[(index + 1) % sampleCount] ?? 1, position - Math.floor(position))
}
