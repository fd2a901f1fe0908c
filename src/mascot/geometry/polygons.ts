import { clamp } from '../../platform/clamp.ts'
import { type Point, sampleRadii, shorterTurn } from './outlines.ts'

const onCircle = (x: number, y: number, radius: number, angle: number): Point => ({
  x: x + radius * Math.cos(angle),
  y: y + radius * Math.sin(angle),
})

/** How far the polygon reaches from a centre in each direction of an outline; 0 where it doesn't. */
export function polarSample(polygon: readonly Point[], cx: number, cy: number): number[] {
  return sampleRadii((direction) => {
    let farthest = 0
    polygon.forEach((start, index) => {
      const end = polygon[(index + 1) % polygon.length] ?? start
      const edge = { x: end.x - start.x, y: end.y - start.y }
      const determinant = edge.x * direction.y - edge.y * direction.x
      // The edge runs along the ray.
      if (Math.abs(determinant) < 1e-9) return
      const [x, y] = [start.x - cx, start.y - cy]
      const distance = (edge.x * y - edge.y * x) / determinant
      const along = (direction.x * y - direction.y * x) / determinant
      if (along >= 0 && along <= 1) farthest = Math.max(farthest, distance)
    })
    return farthest
  })
}

type Circle = readonly [x: number, y: number, radius: number]

/** A band around two circles. */
export function twoCircleHull([x1, y1, r1]: Circle, [x2, y2, r2]: Circle, steps = 96): Point[] {
  const distance = Math.hypot(x2 - x1, y2 - y1) || 1e-6
  const towards = Math.atan2(y2 - y1, x2 - x1)
  const opening = Math.acos(clamp((r1 - r2) / distance, -1, 1))
  const fractions = Array.from({ length: steps / 2 + 1 }, (_, index) => index / (steps / 2))
  return [
    ...fractions.map((t) => onCircle(x1, y1, r1, towards + opening + t * 2 * (Math.PI - opening))),
    ...fractions.map((t) => onCircle(x2, y2, r2, towards - opening + t * 2 * opening)),
  ]
}

/** Grows a polygon by `radius`, which rounds its corners. Its points run clockwise. */
export function roundPolygon(points: readonly Point[], radius: number, steps = 10): Point[] {
  const normal = (from: Point, to: Point) => Math.atan2(from.x - to.x, to.y - from.y)
  return points.flatMap((point, index) => {
    const before = points.at(index - 1) ?? point
    const after = points[(index + 1) % points.length] ?? point
    const start = normal(before, point)
    const turn = shorterTurn(normal(point, after) - start)
    return Array.from({ length: steps + 1 }, (_, step) =>
      onCircle(point.x, point.y, radius, start + (turn * step) / steps),
    )
  })
}

/** A regular polygon with `corners` round corners. */
export function roundedPolygonRadii(corners: number, outer: number, corner: number, startDegrees = 0) {
  const vertices = Array.from({ length: corners }, (_, index) =>
    onCircle(0, 0, outer - corner, (startDegrees / 360 + index / corners) * 2 * Math.PI),
  )
  return polarSample(roundPolygon(vertices, corner), 0, 0)
}

/** Between a circle (exponent 2) and a square. */
export const superellipseRadii = (exponent: number, ax = 1, ay = 1) =>
  sampleRadii(({ x, y }) => (Math.abs(x / ax) ** exponent + Math.abs(y / ay) ** exponent) ** (-1 / exponent))

/** The outline of circles that overlap. */
export const circleUnionRadii = (circles: readonly Circle[]) =>
  sampleRadii((direction) =>
    circles.reduce((farthest, [x, y, radius]) => {
      const along = direction.x * x + direction.y * y
      const square = along ** 2 - (x ** 2 + y ** 2 - radius ** 2)
      return square < 0 ? farthest : Math.max(farthest, along + Math.sqrt(square))
    }, 0),
  )

/** Scales an outline so that its largest radius is `target`. */
export function normaliseRadii(radii: readonly number[], target = 1): readonly number[] {
  const largest = Math.max(...radii)
  return largest > 0 ? radii.map((radius) => (radius * target) / largest) : radii
}
