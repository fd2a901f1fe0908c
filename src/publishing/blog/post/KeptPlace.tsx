import { useLayoutEffect } from 'react'

/** The first block of the text in view, and the distance of its top from that of the window. */
interface Place {
  /** -1 for the last one, if only the comments below it are in view. */
  block: number
  top: number
}

const blocks = () => [...document.querySelectorAll('[data-public-share-content] .content > *')]

/** In milliseconds. Safari refuses more than a hundred changes of the history in half a minute. */
const pause = 350

/** Brings readers back to their place in a post: on Back, the browser scrolls before the text is there again. */
export function KeptPlace() {
  useLayoutEffect(() => {
    const { block, top }: Partial<Place> = window.history.state?.place ?? {}
    const last = block === undefined ? undefined : blocks().at(block)
    if (last && top !== undefined) {
      window.scrollBy({ top: last.getBoundingClientRect().top - top, behavior: 'instant' })
    }

    let timer = 0
    const keep = () => {
      const index = blocks().findIndex((one) => one.getBoundingClientRect().bottom > 0)
      const place = { block: index, top: blocks().at(index)?.getBoundingClientRect().top }
      window.history.replaceState({ ...window.history.state, place }, '')
    }
    const onScroll = () => {
      window.clearTimeout(timer)
      timer = window.setTimeout(keep, pause)
    }
    window.addEventListener('scroll', onScroll, { passive: true })
    // A link may be pressed before the pause has passed.
    window.addEventListener('click', keep, { capture: true })
    return () => {
      window.clearTimeout(timer)
      window.removeEventListener('scroll', onScroll)
      window.removeEventListener('click', keep, { capture: true })
    }
  }, [])
  return null
}
