import { clamp } from '../../platform/clamp.ts'
import { type Eyes, type MascotGaze, projectEyes } from '../geometry/eyes.ts'
import { expressionById, type MascotExpression } from '../geometry/mascotExpressions.ts'
import { mascotShapes } from '../geometry/mascotShapes.ts'
import { radians } from '../geometry/numbers.ts'
import { type MascotSilhouette, outlinePoints, type Point, radiusAt } from '../geometry/outlines.ts'
import type { MascotPose } from '../poses/MascotPose.ts'
import { type MascotStateId, stateById } from '../poses/mascotStates.ts'
import { largestDrift, largestWander } from './idleMotion.ts'

/** Drawing units of one body unit while offsets are searched. */
const scale = 100
const noOffset: Point = { x: 0, y: 0 }
const shapes: ReadonlySet<readonly number[]> = new Set(Object.values(mascotShapes))
const found = new WeakMap<readonly number[], Map<string, Point>>()

/**
 * How far the face moves so that the eyes keep clear of the outline of a body that isn't round. Found when it is first
 * needed, about a millisecond each: all of them together would hold up the page.
 */
export function faceOffset(
  shape: readonly number[] | undefined,
  state: MascotStateId,
  expressionId: string | undefined,
): Point {
  const { baseBody, baseFace } = stateById(state)
  // The eyes of the circle are where they belong.
  if (!shape || shape === mascotShapes.cercle || !shapes.has(shape) || !baseBody) return noOffset
  const expression = baseFace && expressionId ? expressionById(expressionId) : undefined
  const offsets = found.get(shape) ?? new Map<string, Point>()
  found.set(shape, offsets)
  const key = `${state} ${expression?.id}`
  const offset = offsets.get(key) ?? solveFaceOffset(samplesOf(shape, state, expression))
  offsets.set(key, offset)
  return offset
}

/** An eye as a line with round ends. */
interface EyeFootprint extends Point {
  /** Half of the line. */
  ax: number
  ay: number
  /** Radius of the ends. */
  r: number
  /** The eye's horizontal axis, then its vertical one. */
  m: readonly [number, number, number, number]
}

interface Sample {
  eyes: EyeFootprint[]
  contour: Point[]
  /** The same in the state's own outline. */
  referenceEyes: EyeFootprint[]
  reference: Point[]
}

/** The state at its extremes, with the gaze at the extremes of its wandering. */
function samplesOf(
  shape: readonly number[],
  state: MascotStateId,
  expression: MascotExpression | undefined,
): Sample[] {
  const { pose: poseAt, duration } = stateById(state)
  const facts = ({ gaze, split, eyes, sil: { radii: _, ...place } }: MascotPose) =>
    JSON.stringify([gaze, split, eyes, place])
  const isStill = facts(poseAt(0)) === facts(poseAt(duration))
  return (isStill ? [0] : [0, duration / 2, duration]).flatMap((time) => {
    const pose = poseAt(time)
    const outline = { ...pose.sil, radii: shape }
    const contour = outlinePoints(outline, scale)
    const reference = outlinePoints(pose.sil, scale)
    const { gaze, split, eyes } = expression ?? pose
    return [-1, 1].flatMap((yaw) =>
      [-1, 1].map((pitch) => {
        const wandered = {
          yaw: gaze.yaw + yaw * largestWander.yaw,
          pitch: gaze.pitch + pitch * largestWander.pitch,
          roll: gaze.roll,
        }
        return {
          eyes: footprints(wandered, split, eyes, outline),
          contour,
          referenceEyes: footprints(wandered, split, eyes, pose.sil),
          reference,
        }
      }),
    )
  })
}

function footprints(gaze: MascotGaze, split: number, eyes: Eyes, outline: MascotSilhouette): EyeFootprint[] {
  return projectEyes(gaze, scale, split).flatMap(({ x, y, a, b, c, d, depth }, index) => {
    const eye = eyes[index]
    if (!eye || depth <= 0.02) return []
    const [halfWidth, halfHeight] = [Math.max(eye.w * scale, 0.01) / 2, Math.max(eye.h * scale, 0.01) / 2]
    const [cos, sin] = [Math.cos(radians(eye.tilt ?? 0)), Math.sin(radians(eye.tilt ?? 0))]
    const m = [a * cos + c * sin, b * cos + d * sin, c * cos - a * sin, d * cos - b * sin] as const
    const r = Math.min(halfWidth, halfHeight)
    const line = Math.max(halfWidth, halfHeight) - r
    const [axisX, axisY] = halfHeight > halfWidth ? [m[2], m[3]] : [m[0], m[1]]
    const reach = radiusAt(outline.radii, Math.atan2(y, x) - outline.rot)
    return [{ x: x * reach, y: y * reach, ax: axisX * line, ay: axisY * line, r, m }]
  })
}

/** The room between the eyes, moved by (dx, dy), and the outline. Negative where they touch. */
function marginOf(eyes: readonly EyeFootprint[], contour: readonly Point[], dx: number, dy: number): number {
  const margins = eyes.map(({ x, y, ax, ay, r, m }) => {
    const length = ax ** 2 + ay ** 2
    let nearest = { distance: Number.POSITIVE_INFINITY, x: 0, y: 0 }
    for (const point of contour) {
      const [px, py] = [x + dx - point.x, y + dy - point.y]
      const along = length > 0 ? clamp(-(px * ax + py * ay) / length, -1, 1) : 0
      const [toX, toY] = [px + ax * along, py + ay * along]
      const distance = Math.hypot(toX, toY)
      if (distance < nearest.distance) nearest = { distance, x: toX, y: toY }
    }
    const [ux, uy] = [nearest.x / (nearest.distance || 1), nearest.y / (nearest.distance || 1)]
    const needed = r * Math.hypot(m[0] * ux + m[1] * uy, m[2] * ux + m[3] * uy) + scale * largestDrift
    return nearest.distance - needed
  })
  return Math.min(...margins)
}

/** The shortest way to as much room as the eyes have in the state's own outline, or to the most that there is. */
function solveFaceOffset(samples: readonly Sample[]): Point {
  const margin = (dx: number, dy: number) =>
    Math.min(...samples.map(({ eyes, contour }) => marginOf(eyes, contour, dx, dy)))
  const eyes = samples[0]?.eyes ?? []
  const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / (values.length || 1)
  const centring = { x: -mean(eyes.map(({ x }) => x)), y: -mean(eyes.map(({ y }) => y)) }
  const farthest = Math.max(35, 1.25 * Math.hypot(centring.x, centring.y))
  const target = Math.min(
    margin(centring.x, centring.y),
    ...samples.map(({ referenceEyes, reference }) => marginOf(referenceEyes, reference, 0, 0)),
  )
  const unmoved = margin(0, 0)
  if (unmoved >= Math.max(target, 0)) return noOffset

  const need = Math.max(target, 0)
  let best = { ...noOffset, margin: unmoved }
  let closest: (Point & { distance: number }) | undefined
  for (let step = 0; step < 12; step++) {
    const [cos, sin] = [Math.cos((step * Math.PI) / 6), Math.sin((step * Math.PI) / 6)]
    const reached = (distance: number) => margin(cos * distance, sin * distance)
    if (reached(farthest) < need) {
      for (const distance of [0.3 * farthest, 0.6 * farthest, farthest]) {
        const room = reached(distance)
        if (room > best.margin) best = { x: cos * distance, y: sin * distance, margin: room }
      }
      continue
    }
    let [low, high] = [0, farthest]
    for (let halving = 0; halving < 8; halving++) {
      const middle = (low + high) / 2
      if (reached(middle) >= need) high = middle
      else low = middle
    }
    if (!closest || high < closest.distance) closest = { x: cos * high, y: sin * high, distance: high }
  }
  const { x, y } = closest ?? best
  const millionths = (value: number) => Math.round((value / scale) * 1e6) / 1e6
  return { x: millionths(x), y: millionths(y) }
}
