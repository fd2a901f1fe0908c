import { formatNumber } from '../../texts/formatNumber.ts'

const units: readonly [size: number, letter: string][] = [
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'K'],
]

/** Formats 1500 as "1.5K". */
export function formatTokenCount(count: number): string {
  const unit = units.find(([size]) => count >= size)
  return unit ? `${formatNumber(count / unit[0], 1)}${unit[1]}` : String(count)
}
