import { type RefObject, useEffect, useEffectEvent } from 'react'

/** Calls back with the seconds since the last frame, while the element is in view. */
export function useFrames(
  element: RefObject<Element | null>,
  isOn: boolean,
  onFrame: (seconds: number) => void,
): void {
  const callBack = useEffectEvent(onFrame)
  useEffect(() => {
    if (!isOn || !element.current) return
    let frame = 0
    let last: number | undefined
    function next(now: number) {
      frame = requestAnimationFrame(next)
      callBack((now - (last ?? now)) / 1000)
      last = now
    }
    const watch = new IntersectionObserver((entries) => {
      cancelAnimationFrame(frame)
      last = undefined
      if (entries.at(-1)?.isIntersecting) frame = requestAnimationFrame(next)
    })
    watch.observe(element.current)
    return () => {
      watch.disconnect()
      cancelAnimationFrame(frame)
    }
  }, [element, isOn])
}
