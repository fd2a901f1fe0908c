/** Pixels that a finger must move before the list follows: less is the start of a scroll. */
const slop = 80
/** Further down than this, pulling only scrolls. */
const topTolerance = 5

const isInExpanded = ({ target }: Event) =>
  target instanceof Element && target.closest('.expanded-container') !== null

interface PullListener {
  /** Called with the new distance in pixels. */
  onPull: (distance: number) => void
  onRelease: (distance: number) => void
}

/** Reports the touch gesture that pulls a list down at its top. Returns a cleanup function. */
export function watchPull(area: HTMLElement, { onPull, onRelease }: PullListener): () => void {
  let startY: number | undefined
  let distance = 0

  const pull = (next: number) => {
    if (next === distance) return
    distance = next
    onPull(next)
  }
  const cancel = () => {
    startY = undefined
    pull(0)
  }
  const onStart = (event: TouchEvent) => {
    if (!isInExpanded(event) && area.scrollTop <= topTolerance) startY = event.touches[0]?.clientY
  }
  const onMove = (event: TouchEvent) => {
    if (startY === undefined) return
    const travel = (event.touches[0]?.clientY ?? startY) - startY
    // Once pulled, the list also follows the finger back up.
    if (isInExpanded(event)) cancel()
    else if (area.scrollTop <= 0 && (travel > slop || distance > 0)) {
      if (event.cancelable) event.preventDefault()
      pull(Math.max(travel / 2, 0))
    }
  }
  const onEnd = () => {
    if (startY === undefined) return
    startY = undefined
    if (distance > 0) onRelease(distance)
    distance = 0
  }

  const controller = new AbortController()
  const { signal } = controller
  area.addEventListener('touchstart', onStart, { passive: true, signal })
  area.addEventListener('touchmove', onMove, { passive: false, signal })
  area.addEventListener('touchend', onEnd, { passive: true, signal })
  area.addEventListener('touchcancel', cancel, { passive: true, signal })
  return () => controller.abort()
}
