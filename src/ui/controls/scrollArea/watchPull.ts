/** Pixels that a finger must travel before anything moves: less is how a scroll begins. */
const slack = 80
/** Scrolled further than this, pulling down only scrolls the list back. */
const topmost = 5

const isInExpanded = ({ target }: Event) =>
  target instanceof Element && target.closest('.expanded-container') !== null

interface PullListener {
  /** How far the list is pulled down now, in pixels. */
  pulled: (distance: number) => void
  /** The finger let go there. */
  released: (distance: number) => void
}

/** Follows a finger that pulls a list down at its top. Answers the function that ends this. */
export function watchPull(area: HTMLElement, { pulled, released }: PullListener): () => void {
  let start: number | undefined
  let distance = 0

  const pull = (next: number) => {
    if (next === distance) return
    distance = next
    pulled(next)
  }
  const end = () => {
    start = undefined
    pull(0)
  }
  const onStart = (event: TouchEvent) => {
    if (!isInExpanded(event) && area.scrollTop <= topmost) start = event.touches[0]?.clientY
  }
  const onMove = (event: TouchEvent) => {
    if (start === undefined) return
    const travel = (event.touches[0]?.clientY ?? start) - start
    // Once it moves, the list follows the finger back as well.
    if (isInExpanded(event)) end()
    else if (area.scrollTop <= 0 && (travel > slack || distance > 0)) {
      if (event.cancelable) event.preventDefault()
      pull(Math.max(travel / 2, 0))
    }
  }
  const onEnd = () => {
    if (start === undefined) return
    start = undefined
    if (distance > 0) released(distance)
    distance = 0
  }

  const listening = new AbortController()
  const { signal } = listening
  area.addEventListener('touchstart', onStart, { passive: true, signal })
  area.addEventListener('touchmove', onMove, { passive: false, signal })
  area.addEventListener('touchend', onEnd, { passive: true, signal })
  area.addEventListener('touchcancel', end, { passive: true, signal })
  return () => listening.abort()
}
