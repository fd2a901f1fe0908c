import { formatNumber } from '../../texts/formatNumber.ts'

const units: readonly [size: number, letter: string][] = [
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'K'],
]

/** 1500 is "1.5K". */
export function formatTokenCount(count: number): string {
  const unit = units.find(([size]) => count >= size)
  return unit ? `${formatNumber(count / unit[0], 1)}${unit[1]}` : String(count)
}
