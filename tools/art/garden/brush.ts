import { seededRandom } from './random.ts'

/** Pixels of three bytes each. */
export interface Pixels {
  data: Buffer
  width: number
  height: number
}

interface Brush {
  /** Pixels. */
  radius: number
  /** In steps of one radius. */
  maxLength: number
  /** How much the picture must change around a place before this brush touches it. */
  minDetail: number
}

/** Strokes of one brush over a drawing that was blurred to the size of the brush, as SVG. */
export function strokesOf(pixels: Pixels, { radius, maxLength, minDetail }: Brush, seed: number): string {
  const random = seededRandom(seed)
  const { width, height } = pixels
  const step = radius * 1.1
  const strokes: { order: number; svg: string }[] = []
  for (let row = 0; row * step < height + step; row++) {
    for (let column = 0; column * step < width + step; column++) {
      const x = (column + random() - 0.5) * step
      const y = (row + random() - 0.5) * step
      const order = random()
      const shade = (random() - 0.5) * 14
      if (slopeAt(pixels, x, y, radius).steepness < minDetail) continue
      const path = follow(pixels, { x, y }, radius, maxLength)
      const colour = colourAt(pixels, x, y).map((part) =>
        Math.round(Math.min(255, Math.max(0, part + shade))),
      )
      strokes.push({ order, svg: `<path d="${path}" stroke="rgb(${colour})"/>` })
    }
  }
  const paths = strokes.sort((a, b) => a.order - b.order).map(({ svg }) => svg)
  return `<g fill="none" stroke-linecap="round" stroke-linejoin="round" stroke-width="${radius * 2}" opacity="0.94">${paths.join('')}</g>`
}

/** A stroke runs along the shapes, not across them, and ends where the colour changes. */
function follow(pixels: Pixels, start: { x: number; y: number }, radius: number, maxLength: number): string {
  const colour = colourAt(pixels, start.x, start.y)
  let { x, y } = start
  let [lastX, lastY] = [1, 0]
  let path = `M${Math.round(x)} ${Math.round(y)}`
  for (let length = 0; length < maxLength; length++) {
    const slope = slopeAt(pixels, x, y, radius)
    // Where nothing guides the brush, it follows the wind.
    let [alongX, alongY] = slope.steepness < 3 ? [1, Math.sin(x / 260) * 0.22] : [-slope.y, slope.x]
    if (alongX * lastX + alongY * lastY < 0) [alongX, alongY] = [-alongX, -alongY]
    const size = Math.hypot(alongX, alongY) || 1
    x += (alongX / size) * radius
    y += (alongY / size) * radius
    const [red, green, blue] = colourAt(pixels, x, y)
    const change = Math.abs(red - colour[0]) + Math.abs(green - colour[1]) + Math.abs(blue - colour[2])
    if (change > 44) break
    path += `L${Math.round(x)} ${Math.round(y)}`
    ;[lastX, lastY] = [alongX, alongY]
  }
  return path.includes('L') ? path : `${path}h0`
}

function colourAt({ data, width, height }: Pixels, x: number, y: number): [number, number, number] {
  const column = Math.min(width - 1, Math.max(0, Math.round(x)))
  const row = Math.min(height - 1, Math.max(0, Math.round(y)))
  const at = (row * width + column) * 3
  return [data[at] ?? 0, data[at + 1] ?? 0, data[at + 2] ?? 0]
}

function slopeAt(pixels: Pixels, x: number, y: number, distance: number) {
  const light = (atX: number, atY: number) => {
    const [red, green, blue] = colourAt(pixels, atX, atY)
    return 0.3 * red + 0.59 * green + 0.11 * blue
  }
  const across = light(x + distance, y) - light(x - distance, y)
  const down = light(x, y + distance) - light(x, y - distance)
  return { x: across, y: down, steepness: Math.hypot(across, down) }
}
