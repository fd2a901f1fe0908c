/** The total time for which browser dialogs have blocked the page, in milliseconds. */
let stopped = 0

/** Runs a function that blocks the page, such as `confirm`. Deadlines are extended by that time. */
export function whileStopped<Answer>(ask: () => Answer): Answer {
  const start = performance.now()
  try {
    return ask()
  } finally {
    stopped += performance.now() - start
  }
}

/** Starts a timer that doesn't count the time in `whileStopped`. Returns a cleanup function. */
export function startDeadline(milliseconds: number, onExpire: () => void): () => void {
  const [start, stoppedBefore] = [performance.now(), stopped]
  let timer = setTimeout(check, milliseconds)
  function check() {
    const left = milliseconds + (stopped - stoppedBefore) - (performance.now() - start)
    // Timers can fire slightly early.
    if (left > 5) timer = setTimeout(check, left)
    else onExpire()
  }
  return () => clearTimeout(timer)
}
