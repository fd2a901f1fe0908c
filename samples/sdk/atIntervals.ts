const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/**
 * Runs at once, and once more for all calls that come meanwhile. A key that is held down would send messages so fast that
 * the host ends the App.
 */
export function atIntervals(milliseconds: number, run: () => Promise<unknown>): () => Promise<void> {
  let running: Promise<void> | undefined
  let isCalled = false

  async function repeat() {
    try {
      while (isCalled) {
        isCalled = false
        // The next run makes up for it.
        await run().catch((error) => isCalled || Promise.reject(error))
        await pause(milliseconds)
      }
    } finally {
      running = undefined
    }
  }
  return () => {
    isCalled = true
    running ??= repeat()
    return running
  }
}
