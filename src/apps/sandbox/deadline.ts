/** Milliseconds in which dialogs of the browser have stopped the page. */
let stopped = 0

/** Runs what stops the page until the user has answered. No App pays for that time. */
export function whileStopped<Answer>(ask: () => Answer): Answer {
  const start = performance.now()
  try {
    return ask()
  } finally {
    stopped += performance.now() - start
  }
}

/** Calls back after some milliseconds in which the page could run. Returns a cleanup function. */
export function startDeadline(milliseconds: number, onExpire: () => void): () => void {
  const [start, stoppedBefore] = [performance.now(), stopped]
  let timer = setTimeout(check, milliseconds)
  function check() {
    const left = milliseconds + (stopped - stoppedBefore) - (performance.now() - start)
    // Timers may fire a little early.
    if (left > 5) timer = setTimeout(check, left)
    else onExpire()
  }
  return () => clearTimeout(timer)
}
