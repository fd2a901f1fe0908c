/** Milliseconds between two attempts. */
const [shortestPause, longestPause] = [400, 10_000]

/** Repeats an attempt until it succeeds: after growing pauses, and as soon as the device is online again. */
export async function keepTrying<Result>(attempt: () => Promise<Result>): Promise<Result> {
  for (let pause = shortestPause; ; pause = Math.min(pause * 2, longestPause)) {
    try {
      return await attempt()
    } catch (error) {
      if (pause === shortestPause) console.warn('Trying again until it works:', error)
      await pauseUntilOnline(pause)
    }
  }
}

const pauseUntilOnline = (milliseconds: number) =>
  new Promise<void>((resolve) => {
    const end = () => {
      clearTimeout(timer)
      window.removeEventListener('online', end)
      resolve()
    }
    const timer = setTimeout(end, milliseconds)
    window.addEventListener('online', end)
  })
