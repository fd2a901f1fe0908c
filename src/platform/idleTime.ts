/** Settles when nothing more urgent is left to do, after 5 seconds at the latest. */
export const idleTime = () =>
  new Promise<void>((resolve) => {
    if ('requestIdleCallback' in window) window.requestIdleCallback(() => resolve(), { timeout: 5000 })
    else setTimeout(resolve, 1000)
  })
