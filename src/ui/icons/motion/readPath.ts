import { arcCurves, type Point } from './arcCurves.ts'

/** One stroke as the player wants it: its corners, and the handles of its curves relative to them. */
export interface Shape {
  c: boolean
  v: Point[]
  i: Point[]
  o: Point[]
}

const minus = ([ax, ay]: Point, [bx, by]: Point): Point => [ax - bx, ay - by]
const toward = (a: Point, b: Point, share: number): Point => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
]

class Pen {
  readonly shapes: Shape[] = []
  at: Point = [0, 0]
  private start: Point = [0, 0]
  private shape: Shape = { c: false, v: [], i: [], o: [] }

  moveTo(point: Point) {
    this.shape = { c: false, v: [point], i: [[0, 0]], o: [[0, 0]] }
    this.shapes.push(this.shape)
    this.start = point
    this.at = point
  }

  curveTo(leaving: Point, arriving: Point, end: Point) {
    this.shape.o[this.shape.o.length - 1] = minus(leaving, this.at)
    this.shape.v.push(end)
    this.shape.i.push(minus(arriving, end))
    this.shape.o.push([0, 0])
    this.at = end
  }

  lineTo(end: Point) {
    this.curveTo(this.at, end, end)
  }

  close() {
    const arriving = this.shape.i.at(-1)
    // A closing line without length would give its corner two ends instead of a join.
    if (arriving && this.shape.v.length > 1 && Math.hypot(...minus(this.at, this.start)) < 0.002) {
      for (const list of [this.shape.v, this.shape.i, this.shape.o]) list.pop()
      this.shape.i[0] = arriving
    }
    this.shape.c = true
    this.at = this.start
  }
}

/** The strokes of a path. Knows the commands that the drawings use. */
export function readPath(path: string): Shape[] {
  const tokens = path.match(/[a-z]|-?(?:\d*\.)?\d+/gi) ?? []
  const pen = new Pen()
  let next = 0
  let command = ''
  const number = () => Number(tokens[next++])

  while (next < tokens.length) {
    if (/[a-z]/i.test(tokens[next] ?? '')) command = tokens[next++] ?? ''
    const isRelative = command === command.toLowerCase()
    const [x, y]: Point = isRelative ? pen.at : [0, 0]
    const point = (): Point => [x + number(), y + number()]
    switch (command.toUpperCase()) {
      case 'M':
        pen.moveTo(point())
        // Further points after a move are lines.
        command = isRelative ? 'l' : 'L'
        break
      case 'L':
        pen.lineTo(point())
        break
      case 'H':
        pen.lineTo([x + number(), pen.at[1]])
        break
      case 'V':
        pen.lineTo([pen.at[0], y + number()])
        break
      case 'C':
        pen.curveTo(point(), point(), point())
        break
      case 'Q': {
        const [handle, end] = [point(), point()]
        pen.curveTo(toward(pen.at, handle, 2 / 3), toward(end, handle, 2 / 3), end)
        break
      }
      case 'A': {
        const radii: Point = [number(), number()]
        number()
        const [isLarge, isClockwise] = [number() === 1, number() === 1]
        for (const curve of arcCurves({ from: pen.at, to: point(), radii, isLarge, isClockwise })) {
          pen.curveTo(...curve)
        }
        break
      }
      case 'Z':
        pen.close()
        break
      default:
        throw new Error(`No curve for the command ${command} in ${path}`)
    }
  }
  return pen.shapes
}
