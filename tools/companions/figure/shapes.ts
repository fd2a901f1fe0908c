// The square is 512 wide; creatures stand on the line y = 484, their middle at x = 256.
import { lit, rimOf } from './colours.ts'

export const middle = 256
export const floor = 484

/** Curves pass through a point smoothly; the nearer its roundness is to 0, the sharper the corner. */
export type Point = [x: number, y: number, roundness?: number]
/** Points, or the same as a text: '10,20 30,40,0.2'. */
export type Points = Point[] | string

export const pointsOf = (points: Points): Point[] =>
  typeof points === 'string'
    ? points.split(/\s+/).map((point): Point => {
        const [x = 0, y = 0, roundness] = point.split(',').map(Number)
        return [x, y, roundness]
      })
    : points

/** A closed line through all points. */
export function outline(line: Points): string {
  const points = pointsOf(line)
  const at = (index: number): Point => points[(index + points.length) % points.length] ?? [0, 0]
  const steps = points.map((_, index) => {
    const [before, from, to, after] = [at(index - 1), at(index), at(index + 1), at(index + 2)]
    const leave = (from[2] ?? 1) / 6
    const arrive = (to[2] ?? 1) / 6
    return `C${round(from[0] + (to[0] - before[0]) * leave)} ${round(from[1] + (to[1] - before[1]) * leave)} ${round(
      to[0] - (after[0] - from[0]) * arrive,
    )} ${round(to[1] - (after[1] - from[1]) * arrive)} ${to[0]} ${to[1]}`
  })
  return `M${at(0)[0]} ${at(0)[1]}${steps.join('')}Z`
}

/** The points of the left half, from top to bottom, and their mirror images. */
export const symmetric = (left: Points): Point[] => [
  ...pointsOf(left),
  ...pointsOf(left)
    .filter(([x]) => x !== middle)
    .map(([x, y, roundness]): Point => [2 * middle - x, y, roundness])
    .reverse(),
]

/** Points around an oval that swing outwards and inwards: wool, fur or petals. */
export function ruffled(
  x: number,
  y: number,
  width: number,
  height: number,
  curls: number,
  depth: number,
  turn = 0,
) {
  return Array.from({ length: curls * 2 }, (_, index): Point => {
    const angle = ((index + turn) / curls) * Math.PI
    const reach = index % 2 ? 1 - depth : 1
    return [
      round(x + Math.sin(angle) * width * reach),
      round(y - Math.cos(angle) * height * reach),
      index % 2 ? 0 : 1.75,
    ]
  })
}

export const round = (value: number) => Math.round(value * 10) / 10

type Look = { fill?: string; rim?: number; opacity?: number }

/** A part of a body, from its points or a path: lit, with a darker rim. */
export const solid = (
  points: Points,
  colour: string,
  { fill = lit(colour), rim = 7, opacity = 1 }: Look = {},
) =>
  `<path d="${typeof points === 'string' && points.startsWith('M') ? points : outline(points)}" fill="${fill}"${
    rim ? ` stroke="${rimOf(colour)}" stroke-width="${rim}" stroke-linejoin="round"` : ''
  }${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`

/** A mark on a body: no rim, and its colour as it is unless it is lit. */
export const patch = (points: Points, colour: string, look: Look = {}) =>
  solid(points, colour, { fill: colour, rim: 0, ...look })

const ring = (x: number, y: number, width: number, height: number) =>
  `M${x - width} ${y}a${width} ${height} 0 1 1 ${2 * width} 0a${width} ${height} 0 1 1 ${-2 * width} 0Z`

export const ball = (x: number, y: number, width: number, height: number, colour: string, look?: Look) =>
  solid(ring(x, y, width, height), colour, look)

export const dot = (x: number, y: number, width: number, height: number, colour: string, look?: Look) =>
  patch(ring(x, y, width, height), colour, look)

export const line = (path: string, colour: string, width = 6) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

/** A line with a rim: legs, stalks, cords. */
export const limb = (path: string, colour: string, width: number) =>
  line(path, rimOf(colour), width + 14) + line(path, colour, width)

export const turned = (drawing: string, degrees: number, x: number, y: number) =>
  degrees ? `<g transform="rotate(${round(degrees)} ${x} ${y})">${drawing}</g>` : drawing

export const placed = (drawing: string, x: number, y: number, size = 1, degrees = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${degrees}) scale(${size})">${drawing}</g>`

export const mirrored = (drawing: string) => `<g transform="matrix(-1 0 0 1 ${2 * middle} 0)">${drawing}</g>`
/** What is drawn for the left, on both sides. */
export const both = (left: string) => left + mirrored(left)
