let last = 0

/** Milliseconds. If the last time is further ahead, the system clock was set back. */
const farAhead = 5000

/** Returns strictly increasing times, so that notes created in the same millisecond keep their order. */
export function now(): number {
  const time = Date.now()
  last = last - time > farAhead ? time : Math.max(last + 1, time)
  return last
}
