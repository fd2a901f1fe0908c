/** Milliseconds without a move after which people read what they see. */
const restTime = 600

const moves = ['pointerdown', 'pointermove', 'touchstart', 'touchmove', 'wheel', 'keydown'] as const

/** Resolves once nobody has moved for a moment and the browser is idle, to false if it was aborted before. */
export function whenCalm(signal: AbortSignal): Promise<boolean> {
  return new Promise((resolve) => {
    let timer: ReturnType<typeof setTimeout>
    const done = new AbortController()
    const finish = (isCalm: boolean) => {
      clearTimeout(timer)
      done.abort()
      resolve(isCalm)
    }
    const wait = () => {
      clearTimeout(timer)
      timer = setTimeout(() => finish(true), restTime)
    }
    for (const move of moves)
      window.addEventListener(move, wait, { capture: true, passive: true, signal: done.signal })
    signal.addEventListener('abort', () => finish(false), { signal: done.signal })
    wait()
  })
}
