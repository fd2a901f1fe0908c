import { pickAnother } from './pickAnother.ts'

const calmTapVariants = ['happy', 'shy', 'affectionate']

/** Taps within this time count together, in milliseconds. */
const patience = 1200

/** Returns the reaction to the last tap, and the recent taps that count for the next one. `taps` are times. */
export function reactionTo(taps: readonly number[]): { variant: string; recent: number[] } {
  const now = taps.at(-1) ?? 0
  const recent = taps.filter((time) => now - time < patience)
  if (recent.length >= 3) return { variant: 'angry', recent }
  return { variant: recent.length === 2 ? 'surprised' : pickAnother(calmTapVariants), recent }
}
