import { firstScreen } from './firstScreen.ts'

/** Settles when nothing more urgent is left to do, a few seconds later at the latest. */
export async function idleTime() {
  // While the first page waits for its data the browser is idle, and the line to the service is not.
  await firstScreen()
  await new Promise<void>((resolve) => {
    if ('requestIdleCallback' in window) window.requestIdleCallback(() => resolve(), { timeout: 5000 })
    else setTimeout(resolve, 1000)
  })
}
