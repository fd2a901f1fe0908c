import { type RefObject, useEffect, useEffectEvent } from 'react'

/** Milliseconds for which a calm figure stands still after a key: no frame comes between people and what they write. */
const writingPause = 500
/** Milliseconds without pointer, wheel or key after which nobody seems to look. */
const patience = 30_000
const inputs = ['keydown', 'pointermove', 'pointerdown', 'wheel'] as const

/**
 * Calls back with the seconds since the last frame, while the element is in view, and whether the page is left alone. The
 * callback returns how many seconds may pass before the next. Another `subject` has its first frame at once.
 */
export function useFrames(
  element: RefObject<Element | null>,
  isOn: boolean,
  subject: string,
  onFrame: (seconds: number, isAlone: boolean) => number,
): void {
  const callBack = useEffectEvent(onFrame)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a figure that rests would begin another animation seconds late
  useEffect(() => {
    if (!isOn || !element.current) return
    let frame = 0
    let timer: ReturnType<typeof setTimeout> | undefined
    let last: number | undefined
    let lastKey = Number.NEGATIVE_INFINITY
    let lastInput = performance.now()
    let isInView = false
    const isAlone = () => performance.now() - lastInput > patience
    function noteInput({ type }: Event) {
      const wasAlone = isAlone()
      lastInput = performance.now()
      if (type === 'keydown') lastKey = lastInput
      if (wasAlone) restart()
    }
    const request = () => {
      frame = requestAnimationFrame(draw)
    }
    function draw(now: number) {
      const pause = callBack((now - (last ?? now)) / 1000, isAlone())
      last = now
      if (pause > 0) rest(pause * 1000)
      else request()
    }
    function rest(duration: number) {
      timer = setTimeout(() => {
        const remaining = lastKey + writingPause - performance.now()
        if (remaining > 0) rest(remaining)
        else request()
      }, duration)
    }
    function stop() {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
      last = undefined
    }
    function restart() {
      stop()
      if (isInView) request()
    }
    const watch = new IntersectionObserver((entries) => {
      isInView = entries.at(-1)?.isIntersecting ?? false
      restart()
    })
    watch.observe(element.current)
    // A listener that may cancel a wheel would hold up scrolling.
    for (const type of inputs) window.addEventListener(type, noteInput, { capture: true, passive: true })
    return () => {
      for (const type of inputs) window.removeEventListener(type, noteInput, { capture: true })
      watch.disconnect()
      stop()
    }
  }, [element, isOn, subject])
}
