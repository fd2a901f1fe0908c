import { seededRandom, smoothNoise } from '../geometry/numbers.ts'

/** How far the body drifts at most, in body units. */
export const largestDrift = Math.hypot(0.006, 0.007)
/** How far the gaze wanders at most, in degrees. */
export const largestWander = { yaw: 7.1, pitch: 5.5 }

interface IdleOptions {
  wander?: number
  lids?: boolean
  float?: boolean
}

/** What keeps the figure alive while it does nothing. */
export const idleMotion = (t: number, { wander = 1, lids = true, float = true }: IdleOptions = {}) => ({
  dYaw: (smoothNoise(t, 11.3, 0.4) * 5.5 + smoothNoise(t, 3.7, 2.1) * 1.6) * wander,
  dPitch: (smoothNoise(t, 9.1, 1.3) * 4.2 + smoothNoise(t, 4.3, 0.7) * 1.3) * wander,
  dRoll: smoothNoise(t, 13.7, 3.2) * 2.2 * wander,
  lid: lids ? lidOpenness(t) : 1,
  driftX: float ? smoothNoise(t, 7.9, 1.9) * 0.006 : 0,
  driftY: float ? smoothNoise(t, 5.3, 0.3) * 0.007 : 0,
  breath: float ? 1 + 0.005 * Math.sin((2 * Math.PI * t) / 3.4) : 1,
})

const blinkSeconds = 0.18
const scheduleSeconds = 900

/** When the eyes blink, in ascending order. Some blinks are double. */
export const lidCloseTimes: readonly number[] = (() => {
  const random = seededRandom(24301)
  const times: number[] = []
  let t = 1.4
  while (t < scheduleSeconds) {
    times.push(t)
    t += 1.9 + 2.7 * random()
    if (random() < 0.18) {
      times.push(t)
      t += 0.24
    }
  }
  return times
})()

/** The schedule begins again at its end: the figure stays on screen all day. */
const scheduledTime = (t: number) => t % (scheduleSeconds + blinkSeconds)

/** Seconds until the eyes blink, and 0 while they do. */
export function untilBlink(t: number): number {
  if (lidOpenness(t) < 1) return 0
  const time = scheduledTime(t)
  return (lidCloseTimes.find((start) => start >= time) ?? scheduleSeconds + blinkSeconds) - time
}

/** From 0, closed, to 1. */
function lidOpenness(t: number): number {
  const time = scheduledTime(t)
  const start = lidCloseTimes.findLast((each) => each <= time) ?? -1
  const progress = (time - start) / blinkSeconds
  if (progress > 1) return 1
  return progress < 0.45 ? 1 - progress / 0.45 : (progress - 0.45) / 0.55
}
