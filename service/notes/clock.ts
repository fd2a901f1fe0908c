let last = 0

/** The time, never twice the same: notes written within one millisecond would else stand in any order. */
export function now(): number {
  last = Math.max(last + 1, Date.now())
  return last
}
