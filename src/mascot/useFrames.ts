import { type RefObject, useEffect, useEffectEvent } from 'react'

/** Milliseconds for which a calm figure stands still after a key: no frame comes between people and what they write. */
const writingPause = 500

/**
 * Calls back with the seconds since the last frame, while the element is in view. The callback returns how many seconds may
 * pass before the next.
 */
export function useFrames(
  element: RefObject<Element | null>,
  isOn: boolean,
  onFrame: (seconds: number) => number,
): void {
  const callBack = useEffectEvent(onFrame)
  useEffect(() => {
    if (!isOn || !element.current) return
    let frame = 0
    let timer: ReturnType<typeof setTimeout> | undefined
    let last: number | undefined
    let lastKey = Number.NEGATIVE_INFINITY
    const noteKey = () => {
      lastKey = performance.now()
    }
    const request = () => {
      frame = requestAnimationFrame(draw)
    }
    function draw(now: number) {
      const pause = callBack((now - (last ?? now)) / 1000)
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
    const watch = new IntersectionObserver((entries) => {
      stop()
      if (entries.at(-1)?.isIntersecting) request()
    })
    watch.observe(element.current)
    window.addEventListener('keydown', noteKey, { capture: true })
    return () => {
      window.removeEventListener('keydown', noteKey, { capture: true })
      watch.disconnect()
      stop()
    }
  }, [element, isOn])
}
