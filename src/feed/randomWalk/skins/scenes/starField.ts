import { seededRandom } from './seededRandom.ts'

/** The path of many stars, as lines without length: a round cap makes each a dot. */
export function starField(seed: number, count: number, width: number, height: number): string {
  const random = seededRandom(seed)
  const place = (size: number) => Math.round(random() * size)
  return Array.from({ length: count }, () => `M${place(width)} ${place(height)}h0`).join('')
}
