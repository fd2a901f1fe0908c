/*
 * Computes a few fading dots from the time alone, so any moment can be drawn without the one
 * before. The seeded start values are drawn once, when the module loads.
 */
import { clamp01, radians, seededRandom } from '../geometry/numbers.ts'
import type { MascotDot } from './MascotPose.ts'

const random = seededRandom(48879)
const particles = Array.from({ length: 5 }, (_, index) => ({
  birth: 0.2 * index,
  angle: 2 * Math.PI * random(),
  rho: 0.58 + 0.18 * random(),
}))
/**
 * The last particle is born at 0.8 s and gone after 1.42 s.
 */
const lifetime = 0.62

/** Dots that spiral inwards while they grow. */
export const burstParticles = (t: number, scale: number): MascotDot[] =>
  particles.flatMap(({ birth, angle: start, rho }) => {
    const age = t - birth
    if (age < 0 || age > lifetime) return []
    // Each tenth of a second leaves three quarters of the distance: 0.5625 of it after 0.2 s.
    const distance = rho * 0.75 ** (10 * age)
    const angle = start + radians(age * 100)
    return {
      x: Math.cos(angle) * distance * scale,
      y: Math.sin(angle) * distance * scale,
      r: (0.04 + 0.028 * clamp01(age / 0.55)) * scale,
      depth: clamp01(1 - distance / 0.8),
      opacity: clamp01(age / 0.06) * clamp01((lifetime - age) / 0.08),
    }
  })
