export type Point = [x: number, y: number]

interface Arc {
  from: Point
  to: Point
  radii: Point
  isLarge: boolean
  isClockwise: boolean
}

/** An upright elliptical arc as curves: the handle at its start, the handle at its end, the end. */
export function arcCurves({ from, to, radii, isLarge, isClockwise }: Arc): [Point, Point, Point][] {
  // On a circle of radius 1 around nothing, the arc's middle lies beside the middle of its chord.
  const [hx, hy] = [(to[0] - from[0]) / radii[0] / 2, (to[1] - from[1]) / radii[1] / 2]
  const half = Math.hypot(hx, hy)
  if (half === 0) return []
  // Rounded numbers can leave the radii a little too short to reach.
  const grown = Math.max(1, half)
  const [rx, ry] = [radii[0] * grown, radii[1] * grown]
  const away = ((isLarge === isClockwise ? -1 : 1) * Math.sqrt(Math.max(0, 1 - half ** 2))) / half
  const [cx, cy] = [hx / grown - away * hy, hy / grown + away * hx]

  const start = Math.atan2(-cy, -cx)
  const end = Math.atan2((2 * hy) / grown - cy, (2 * hx) / grown - cx)
  const turn = 2 * Math.PI
  const angle = isClockwise ? (end - start + turn) % turn : -((start - end + turn) % turn)

  // A curve of more than a quarter turn shows a dent.
  const count = Math.ceil(Math.abs(angle) / (Math.PI / 2) - 1e-6)
  const step = angle / count
  const reach = (4 / 3) * Math.tan(step / 4)
  const onPage = (x: number, y: number): Point => [from[0] + (cx + x) * rx, from[1] + (cy + y) * ry]
  return Array.from({ length: count }, (_, index) => {
    const [a, b] = [start + index * step, start + (index + 1) * step]
    return [
      onPage(Math.cos(a) - reach * Math.sin(a), Math.sin(a) + reach * Math.cos(a)),
      onPage(Math.cos(b) + reach * Math.sin(b), Math.sin(b) - reach * Math.cos(b)),
      onPage(Math.cos(b), Math.sin(b)),
    ]
  })
}
