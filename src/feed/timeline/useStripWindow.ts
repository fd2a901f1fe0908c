import { type RefObject, useEffect, useState } from 'react'

/** Pixels. */
export const itemHeight = 14
/** Pixels above the first item and below the last: their names are higher than they are. */
export const edge = 8
/** So many items are ready beyond either edge of the strip, and so many come and go together. */
const spare = 16

/**
 * Which of its items a strip draws: years of days are thousands, and the browser would go through all of them in every
 * frame. Keeps the active one, if any, in sight.
 */
export function useStripWindow(strip: RefObject<HTMLElement | null>, count: number, activeIndex: number) {
  const [passed, setPassed] = useState(0)

  useEffect(() => {
    if (!strip.current || activeIndex < 0) return
    // Not `scrollIntoView`: it would also stop the list on its way to the group.
    const { scrollTop, clientHeight } = strip.current
    const top = activeIndex * itemHeight
    strip.current.scrollTop = Math.min(top, Math.max(scrollTop, top + itemHeight + 2 * edge - clientHeight))
  }, [strip, activeIndex])

  const onScroll = () => setPassed(Math.floor((strip.current?.scrollTop ?? 0) / itemHeight / spare) * spare)
  const to = Math.min(count, passed + Math.ceil(window.innerHeight / itemHeight) + 2 * spare)
  return { from: Math.min(Math.max(0, passed - spare), to), to, onScroll }
}
