let last = 0

/** Milliseconds. More than that ahead of the clock means that the clock was set back. */
const farAhead = 5000

/** The time, never twice the same: otherwise notes written within one millisecond would have no order. */
export function now(): number {
  const time = Date.now()
  last = last - time > farAhead ? time : Math.max(last + 1, time)
  return last
}
