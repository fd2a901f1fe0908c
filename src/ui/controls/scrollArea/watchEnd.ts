/** Pixels above the end from which on its owner is asked for more. */
const margin = 100
/** The shortest time between two such requests, in milliseconds. */
const pause = 500

const isNearEnd = ({ scrollHeight, scrollTop, clientHeight }: HTMLElement) =>
  scrollHeight - scrollTop <= clientHeight + margin

export interface EndWatch {
  /** Looks once more when the page is next laid out, although nothing may have changed. */
  lookAgain(): void
  stop(): void
}

/** Reports every change of what lies in the area, also of parts that come later. */
function watchContent(area: HTMLElement, changed: () => void): EndWatch {
  const sizes = new ResizeObserver(changed)
  const watchParts = () => {
    sizes.disconnect()
    for (const part of [area, ...area.children]) sizes.observe(part)
  }
  const parts = new MutationObserver(watchParts)
  parts.observe(area, { childList: true })
  watchParts()
  return {
    lookAgain: watchParts,
    stop() {
      sizes.disconnect()
      parts.disconnect()
    },
  }
}

/**
 * Calls `reached` when people get near the end, whether they scrolled there or the content became shorter. What
 * happens during the pause after a call counts when it is over: a fast reader would otherwise wait at the end
 * for a page that nobody asked for.
 */
export function watchEnd(area: HTMLElement, reached: () => void): EndWatch {
  let timer: ReturnType<typeof setTimeout> | undefined
  let wasMissed = false

  const check = () => {
    if (timer !== undefined) {
      wasMissed = true
      return
    }
    if (!isNearEnd(area)) return
    timer = setTimeout(() => {
      timer = undefined
      if (!wasMissed) return
      wasMissed = false
      check()
    }, pause)
    reached()
  }

  area.addEventListener('scroll', check, { passive: true })
  const content = watchContent(area, check)
  return {
    ...content,
    stop() {
      clearTimeout(timer)
      area.removeEventListener('scroll', check)
      content.stop()
    },
  }
}
