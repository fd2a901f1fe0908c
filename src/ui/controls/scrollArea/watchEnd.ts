/** Distance from the end at which more is requested, in pixels. */
const margin = 100
/** Minimum time between two requests, in milliseconds. */
const throttle = 500

const isNearEnd = ({ scrollHeight, scrollTop, clientHeight }: HTMLElement) =>
  scrollHeight - scrollTop <= clientHeight + margin

export interface EndWatch {
  /** Checks again after the next layout, even if nothing has changed. */
  checkAgain(): void
  stop(): void
}

/**
 * Calls `onEnd` near the end, whether people scrolled there or the content shrank. Changes during the throttle time
 * trigger another check after it, or a fast reader would be stuck at the end.
 */
export function watchEnd(area: HTMLElement, onEnd: () => void): EndWatch {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isCheckPending = false

  const check = () => {
    if (timer !== undefined) {
      isCheckPending = true
      return
    }
    if (!isNearEnd(area)) return
    timer = setTimeout(() => {
      timer = undefined
      if (!isCheckPending) return
      isCheckPending = false
      check()
    }, throttle)
    onEnd()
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

/** Reports size changes of the area and its children, including those added later. */
function watchContent(area: HTMLElement, onChange: () => void): EndWatch {
  const sizes = new ResizeObserver(onChange)
  const observeChildren = () => {
    sizes.disconnect()
    for (const element of [area, ...area.children]) sizes.observe(element)
  }
  const children = new MutationObserver(observeChildren)
  children.observe(area, { childList: true })
  observeChildren()
  return {
    // A ResizeObserver reports each element once when it begins to observe it.
    checkAgain: observeChildren,
    stop() {
      sizes.disconnect()
      children.disconnect()
    },
  }
}
