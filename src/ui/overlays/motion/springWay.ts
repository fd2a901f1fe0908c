import type { Spring } from './motionTransition.ts'

/** What may be missing to the end, as a share of the way, when the time is over. */
const rest = 0.001
const samplesPerSecond = 60

/**
 * The way from 0 to 1 in equal steps of time. It may pass 1 before it ends there. The velocity counts in whole
 * ways a second.
 */
export function springWay({ duration, bounce, velocity }: Spring): number[] {
  // A spring without any bounce follows another formula; this close to it nobody sees the difference.
  const damping = Math.min(Math.max(1 - bounce, 0.05), 0.98)
  const swing = Math.sqrt(1 - damping ** 2)
  const frequency = Math.log(1 / (rest * swing)) / (damping * duration)

  // A hard flick close to the end would shoot far past it.
  const start = Math.min(velocity / frequency, 1)
  const push = (damping - start) / swing

  const missingAt = (time: number) => {
    const angle = frequency * swing * time
    return Math.exp(-damping * frequency * time) * (Math.cos(angle) + push * Math.sin(angle))
  }
  const steps = Math.ceil(duration * samplesPerSecond)
  return Array.from({ length: steps + 1 }, (_, step) =>
    step === steps ? 1 : 1 - missingAt((step / steps) * duration),
  )
}
