import { pickAnother } from './pickAnother.ts'

const calmTapVariants = ['happy', 'shy', 'affectionate']

/** Milliseconds within which taps count as one bother. */
const patience = 1200

/** How a companion reacts to the last of these taps, given by their times. Returns those that still count, too. */
export function reactionTo(taps: readonly number[]): { variant: string; recent: number[] } {
  const now = taps.at(-1) ?? 0
  const recent = taps.filter((time) => now - time < patience)
  if (recent.length >= 3) return { variant: 'angry', recent }
  return { variant: recent.length === 2 ? 'surprised' : pickAnother(calmTapVariants), recent }
}
