/** Milliseconds over which the speed is taken. */
export const rushSpan = 250
/** Pixels in that time from which on nobody reads or aims at anything: three turns of a wheel. */
const rush = 300

/** Answers a function that hears of each movement, and says whether it makes a rush with those just before it. */
export function rushMeter() {
  let moves: { at: number; pixels: number }[] = []
  return (pixels: number): boolean => {
    const now = performance.now()
    moves = [...moves.filter(({ at }) => now - at <= rushSpan), { at: now, pixels }]
    return moves.reduce((sum, move) => sum + Math.abs(move.pixels), 0) >= rush
  }
}
