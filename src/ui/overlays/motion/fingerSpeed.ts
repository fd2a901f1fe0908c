/** Where a finger was on the axis that counts, in pixels, and when, in milliseconds. */
export interface FingerPlace {
  place: number
  time: number
}

/** Only the end of a gesture tells how fast it was let go. */
const memory = 100

export const addPlace = (places: readonly FingerPlace[], latest: FingerPlace): FingerPlace[] => [
  ...places.filter(({ time }) => latest.time - time <= memory),
  latest,
]

/** Pixels per millisecond. */
export function fingerSpeed(places: readonly FingerPlace[]): number {
  const first = places.at(0)
  const last = places.at(-1)
  return first && last && last.time > first.time ? (last.place - first.place) / (last.time - first.time) : 0
}
