/*
 * Turns points or sizes into SVG path text, with coordinates rounded to hundredths. Fewer than
 * three points enclose nothing and give an empty path.
 */
import { hundredths } from './numbers.ts'
import type { Point } from './outlines.ts'

const write = (x: number, y: number) => `${hundredths(x)} ${hundredths(y)}`

/** A closed curve through all points. */
export function smoothClosedPath(points: readonly Point[], tension = 1 / 6): string {
  const first = points[0]
  if (!first || points.length < 3) return ''
  const at = (index: number) => points[index % points.length] ?? first
  let path = `M${write(first.x, first.y)}`
  for (let index = 0; index < points.length; index++) {
    // Adding the length keeps the index of the point before the first from being negative, which
    // `%` would leave so.
    const [before, from, to, after] = [at(index + points.length - 1), at(index), at(index + 1), at(index + 2)]
    // Each handle runs parallel to the chord between a point's neighbours, so adjoining curves
    // meet without a corner.
    path += `C${write(from.x + (to.x - before.x) * tension, from.y + (to.y - before.y) * tension)} ${write(
      to.x - (after.x - from.x) * tension,
      to.y - (after.y - from.y) * tension,
    )} ${write(to.x, to.y)}`
  }
  return `${path}Z`
}

export const polygonPath = (points: readonly Point[], scale = 1) =>
  points.length < 3 ? '' : `M${points.map(({ x, y }) => write(x * scale, y * scale)).join('L')}Z`

/** A rectangle around the origin whose shorter sides are round. */
export function pillPath(width: number, height: number): string {
  const [x, y] = [Math.max(width, 0.01) / 2, Math.max(height, 0.01) / 2]
  // Half the shorter side makes the ends semicircles: 40 by 20 gives radius 10 and straight edges
  // from -10 to 10.
  const radius = Math.min(x, y)
  const arcTo = (toX: number, toY: number) =>
    `A${hundredths(radius)} ${hundredths(radius)} 0 0 1 ${write(toX, toY)}`
  return [
    `M${write(-x, radius - y)}`,
    arcTo(radius - x, -y),
    `L${write(x - radius, -y)}`,
    arcTo(x, radius - y),
    `L${write(x, y - radius)}`,
    arcTo(x - radius, y),
    `L${write(radius - x, y)}`,
    arcTo(-x, y - radius),
    'Z',
  ].join('')
}
