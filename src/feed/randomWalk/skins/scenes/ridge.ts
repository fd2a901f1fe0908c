import { seededRandom } from './seededRandom.ts'

interface Peak {
  x: number
  height: number
  /** Half of the width of its slopes. */
  spread: number
}

interface Ridge {
  seed: number
  width: number
  /** From the top of the drawing to the foot of the peaks, and to the lower edge of the shape. */
  foot: number
  bottom: number
  peaks: Peak[]
  /** How far the outline strays from smooth slopes. */
  roughness: number
}

const step = 4

/** The path of a mountain range. */
export function ridge({ seed, width, foot, bottom, peaks, roughness }: Ridge): string {
  const noise = outlineNoise(seed)
  const points = Array.from({ length: width / step + 1 }, (_, index) => {
    const x = index * step
    const slopes = peaks.map(({ x: top, height, spread }) => height * Math.exp(-(((x - top) / spread) ** 2)))
    const height = Math.max(...slopes) + roughness * noise(x / 90)
    return `${x} ${Math.round((foot - height) * 10) / 10}`
  })
  return `M0 ${bottom}L${points.join('L')}L${width} ${bottom}z`
}

/** Smooth noise with finer and finer detail, from -1 to 1. */
function outlineNoise(seed: number): (x: number) => number {
  const random = seededRandom(seed)
  const values = Array.from({ length: 512 }, () => random() * 2 - 1)
  const at = (x: number) => {
    const index = Math.floor(x)
    const share = x - index
    const ease = share * share * (3 - 2 * share)
    const from = values[index % 512] ?? 0
    const to = values[(index + 1) % 512] ?? 0
    return from + (to - from) * ease
  }
  return (x) => 0.5 * at(x) + 0.26 * at(x * 2.3 + 50) + 0.15 * at(x * 5.1 + 90) + 0.09 * at(x * 11.7 + 130)
}
