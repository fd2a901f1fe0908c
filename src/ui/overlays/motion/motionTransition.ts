import { clamp } from '../../../platform/clamp.ts'

export interface Spring {
  /** Seconds until it is at rest. */
  duration: number
  /** From 0, no overshoot, to 1, which oscillates for long. */
  bounce: number
  /** The initial velocity per second, for instance of a released finger. */
  velocity: number
}

export interface Tween {
  /** Seconds. */
  duration: number
  easing: string
}

interface SpringOptions extends Partial<Spring> {
  reducedMotion?: boolean
}

const presets = {
  /** For a response to a click. */
  responsive: { duration: 0.36, bounce: 0, velocity: 0 },
  /** For the end of a gesture. */
  gesture: { duration: 0.42, bounce: 0.18, velocity: 0 },
} satisfies Record<string, Spring>

/** The transitions that dialogs, sheets, the drawer and the bottom bar share. */
export const motionTransition = (
  kind: keyof typeof presets,
  { reducedMotion = false, ...spring }: SpringOptions = {},
): Spring | Tween => (reducedMotion ? { duration: 0, easing: 'linear' } : { ...presets[kind], ...spring })

/** A transition as inline style. Browsers without `linear()` use the stylesheet's own easing. */
export const transitionStyle = (transition: Spring | Tween) => ({
  transitionDuration: `${transition.duration}s`,
  transitionTimingFunction: 'easing' in transition ? transition.easing : springEasing(transition),
})

export const springEasing = (spring: Spring) =>
  `linear(${sampleSpring({ ...spring, velocity: 0 })
    .map((value) => Number(value.toFixed(3)))
    .join(', ')})`

/** The remaining share of the distance at which a spring counts as at rest. */
const restThreshold = 0.001

/** A spring given by its physical properties. */
export function physicalSpring(stiffness: number, damping: number, mass = 1): Spring {
  const frequency = Math.sqrt(stiffness / mass)
  const ratio = Math.min(damping / (2 * Math.sqrt(stiffness * mass)), 0.98)
  const duration = Math.log(1 / (restThreshold * Math.sqrt(1 - ratio ** 2))) / (ratio * frequency)
  return { duration, bounce: 1 - ratio, velocity: 0 }
}

const samplesPerSecond = 60

/**
 * Samples a spring that moves from 0 to 1, at equal time steps. It may overshoot, but the last sample is 1. The velocity
 * is relative to that distance.
 */
export function sampleSpring({ duration, bounce, velocity }: Spring): number[] {
  // The formula only holds for an underdamped spring; 0.98 looks the same as no bounce.
  const damping = clamp(1 - bounce, 0.05, 0.98)
  const dampedRatio = Math.sqrt(1 - damping ** 2)
  const frequency = Math.log(1 / (restThreshold * dampedRatio)) / (damping * duration)

  // Limited, or a fast flick close to the end would overshoot far.
  const start = Math.min(velocity / frequency, 1)
  const sine = (damping - start) / dampedRatio

  const remainingAt = (time: number) => {
    const angle = frequency * dampedRatio * time
    return Math.exp(-damping * frequency * time) * (Math.cos(angle) + sine * Math.sin(angle))
  }
  const steps = Math.ceil(duration * samplesPerSecond)
  return Array.from({ length: steps + 1 }, (_, step) =>
    step === steps ? 1 : 1 - remainingAt((step / steps) * duration),
  )
}
