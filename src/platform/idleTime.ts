/** Resolves when the browser is idle, after `timeout` milliseconds at the latest. */
export async function idleTime(timeout = 5000) {
  // While the first screen waits for its data, the browser is idle but the connection is not.
  await whenFirstScreenShown()
  await new Promise<void>((resolve) => {
    if ('requestIdleCallback' in window) window.requestIdleCallback(() => resolve(), { timeout })
    else setTimeout(resolve, 1000)
  })
}

/** Milliseconds. A screen that never renders must not block the rest forever. */
const longestWait = 5000

let shown = Promise.resolve()
let resolveShown = () => {}

/** Holds back what can wait until `markFirstScreenShown` is called. */
export function deferUntilFirstScreen() {
  shown = new Promise((resolve) => {
    resolveShown = resolve
    setTimeout(resolve, longestWait)
  })
}

/** Call it when the first screen has rendered. What waits for it starts after its paint. */
export const markFirstScreenShown = () => requestAnimationFrame(() => setTimeout(resolveShown))

/** Resolves at once unless `deferUntilFirstScreen` was called. */
export const whenFirstScreenShown = () => shown
