export type Point = [x: number, y: number]

/** A bezier path in the player's format: closed, vertices, and in and out tangents relative to them. */
export interface Shape {
  c: boolean
  v: Point[]
  i: Point[]
  o: Point[]
}

/** Parses SVG path data into one shape per subpath. Supports only the commands that our icons use. */
export function parsePath(path: string): Shape[] {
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
        // Further coordinates after a move are lines.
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
        for (const curve of arcToCurves({ from: pen.at, to: point(), radii, isLarge, isClockwise })) {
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
    // A closing line of zero length would render as two line ends instead of a join.
    if (arriving && this.shape.v.length > 1 && Math.hypot(...minus(this.at, this.start)) < 0.002) {
      for (const list of [this.shape.v, this.shape.i, this.shape.o]) list.pop()
      this.shape.i[0] = arriving
    }
    this.shape.c = true
    this.at = this.start
  }
}

const minus = ([ax, ay]: Point, [bx, by]: Point): Point => [ax - bx, ay - by]
const toward = (a: Point, b: Point, share: number): Point => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
]

interface Arc {
  from: Point
  to: Point
  radii: Point
  isLarge: boolean
  isClockwise: boolean
}

/** Approximates an unrotated elliptical arc with bezier curves: two control points and the end point each. */
function arcToCurves({ from, to, radii, isLarge, isClockwise }: Arc): [Point, Point, Point][] {
  // In units of the radii the ellipse is a unit circle, whose centre is on the bisector of the chord.
  const [hx, hy] = [(to[0] - from[0]) / radii[0] / 2, (to[1] - from[1]) / radii[1] / 2]
  const half = Math.hypot(hx, hy)
  if (half === 0) return []
  // Rounding can make the radii slightly too short.
  const scale = Math.max(1, half)
  const [rx, ry] = [radii[0] * scale, radii[1] * scale]
  const offset = ((isLarge === isClockwise ? -1 : 1) * Math.sqrt(Math.max(0, 1 - half ** 2))) / half
  const [cx, cy] = [hx / scale - offset * hy, hy / scale + offset * hx]

  const start = Math.atan2(-cy, -cx)
  const end = Math.atan2((2 * hy) / scale - cy, (2 * hx) / scale - cx)
  const turn = 2 * Math.PI
  const angle = isClockwise ? (end - start + turn) % turn : -((start - end + turn) % turn)

  // A single curve is only accurate up to a quarter turn.
  const count = Math.ceil(Math.abs(angle) / (Math.PI / 2) - 1e-6)
  const step = angle / count
  const tangent = (4 / 3) * Math.tan(step / 4)
  const toPoint = (x: number, y: number): Point => [from[0] + (cx + x) * rx, from[1] + (cy + y) * ry]
  return Array.from({ length: count }, (_, index) => {
    const [a, b] = [start + index * step, start + (index + 1) * step]
    return [
      toPoint(Math.cos(a) - tangent * Math.sin(a), Math.sin(a) + tangent * Math.cos(a)),
      toPoint(Math.cos(b) + tangent * Math.sin(b), Math.sin(b) - tangent * Math.cos(b)),
      toPoint(Math.cos(b), Math.sin(b)),
    ]
  })
}
