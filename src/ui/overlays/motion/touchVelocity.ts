/** A finger's position on one axis. */
export interface TouchSample {
  /** Pixels. */
  position: number
  /** Milliseconds. */
  time: number
}

/** Only the last milliseconds before the release count. */
const sampleWindow = 100

export const addSample = (samples: readonly TouchSample[], latest: TouchSample): TouchSample[] => [
  ...samples.filter(({ time }) => latest.time - time <= sampleWindow),
  latest,
]

/** Pixels per millisecond. */
export function touchVelocity(samples: readonly TouchSample[]): number {
  const first = samples.at(0)
  const last = samples.at(-1)
  return first && last && last.time > first.time
    ? (last.position - first.position) / (last.time - first.time)
    : 0
}
