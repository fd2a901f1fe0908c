import { clamp } from '../../platform/clamp.ts'

export const clamp01 = (x: number) => clamp(x, 0, 1)
export const lerp = (a: number, b: number, t: number) => a + (b - a) * t
export const radians = (degrees: number) => (degrees * Math.PI) / 180

/** Keeps the texts of paths short: they are written anew in each frame. */
export const hundredths = (x: number) => Math.round(x * 100) / 100

export const easeOutCubic = (t: number) => 1 - (1 - t) ** 3
export const easeInOutCubic = (t: number) => (t < 0.5 ? 4 * t ** 3 : 1 - (2 - 2 * t) ** 3 / 2)
export const easeOutQuint = (t: number) => 1 - (1 - t) ** 5

/** Wanders between -1 and 1, and repeats after `period` seconds. */
export function smoothNoise(time: number, period: number, phase = 0): number {
  const n = (time / period) * 2 * Math.PI
  return (
    0.55 * Math.sin(n + phase) +
    0.3 * Math.sin(2 * n + 1.7 * phase + 1.1) +
    0.15 * Math.sin(3 * n + 2.3 * phase + 2.4)
  )
}

/** Mulberry32: the same numbers between 0 and 1 for the same seed, so that the figure moves alike on every visit. */
export function seededRandom(seed: number): () => number {
  let state = seed >>> 0
  return () => {
    state = (state + 0x6d2b79f5) >>> 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
}
