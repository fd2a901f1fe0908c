import { radians, seededRandom } from '../geometry/numbers.ts'
import type { OrbitSeed } from '../geometry/orbits.ts'

const tableOf = <Entry>(count: number, entry: (index: number) => Entry) =>
  Array.from({ length: count }, (_, index) => entry(index))

// The order of the fields matters: each draws the next random number.
const ringRandom = seededRandom(659918)
export const ringSeeds: readonly OrbitSeed[] = tableOf(6, (index) => ({
  a: 1.3 + 0.1 * ringRandom(),
  k: 0.05 + 0.4 * ringRandom(),
  tilt: (index / 6) * Math.PI + 0.5 * ringRandom(),
  speed: 3 + 0.7 * ringRandom(),
  phase: 2 * Math.PI * ringRandom(),
  sweep: 0.6 + 0.25 * ringRandom(),
  hue: 60 * index + 30 * ringRandom(),
  hueSpan: 60 + 60 * ringRandom(),
  width: 0.05 + 0.012 * ringRandom(),
  cx: 0,
  cy: 0.1,
}))

export const swooshSeeds: readonly OrbitSeed[] = tableOf(4, (index) => ({
  a: 0.78 + 0.2 * index,
  k: 0.05 + 0.02 * index,
  tilt: -0.62 + 0.05 * index,
  speed: 0.3,
  phase: 0.06 * index,
  sweep: 0.4,
  hue: 95 + 62 * index,
  hueSpan: 100,
  width: 0.05,
  cx: 0,
  cy: -0.12,
}))

const cometRandom = seededRandom(49383)
export const cometSeeds: readonly OrbitSeed[] = tableOf(4, (index) => {
  const fromMiddle = index - 1.5
  return {
    a: 0.85 * (1 + 0.03 * fromMiddle),
    k: (0.15 / 0.85) * (1 + 0.16 * fromMiddle),
    tilt: radians(34) + 0.035 * fromMiddle,
    speed: 210 / 360,
    phase: -0.045 * index + 0.012 * cometRandom(),
    sweep: 0.34,
    hue: 85 * index + 20 * cometRandom(),
    hueSpan: 80,
    width: 0.095,
    cx: 0,
    cy: 0,
  }
})
