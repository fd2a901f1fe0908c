import { addSample, type TouchSample, touchVelocity } from '../../ui/overlays/motion/touchVelocity.ts'
import { scrollsHorizontally } from '../../ui/scrollsHorizontally.ts'

type Axis = 'x' | 'y'

/** How far a card is pulled, along the one axis on which it moves. */
export interface Pull {
  axis: Axis
  /** Pixels: to the right, or down. */
  distance: number
}

export interface EndedPull extends Pull {
  /** Pixels per second at the release. */
  velocity: number
}

interface PullHandlers {
  onMove: (pull: Pull) => void
  onEnd: (pull: EndedPull) => void
  /** The browser has taken the finger over, or a second one has come. */
  onCancel: () => void
}

interface Start {
  x: number
  y: number
  target: Element
  isTouch: boolean
  axis?: Axis
  samples: TouchSample[]
}

/** Pixels that a press may move and still be a click. */
const slop = 5

/** These do something of their own when they are pressed and pulled. */
const ownGestures = 'input, select, textarea, audio, video, canvas, [role="slider"]'

/**
 * Lets a finger or the mouse pull a card sideways or up and down, wherever in the area they start. A finger on text that
 * scrolls still scrolls it, and so does one that moves sideways on a wide table or on code. Returns a cleanup function.
 */
export function watchPull(area: HTMLElement, { onMove, onEnd, onCancel }: PullHandlers): () => void {
  const controller = new AbortController()
  const { signal } = controller
  let start: Start | undefined
  let last: Pull | undefined

  const begin = (x: number, y: number, target: EventTarget | null, isTouch: boolean) => {
    if (!(target instanceof Element) || target.closest(ownGestures)) return
    start = { x, y, target, isTouch, samples: [] }
    last = undefined
  }

  /** Returns whether the card follows. */
  const move = (x: number, y: number, time: number): boolean => {
    if (!start) return false
    const way = { x: x - start.x, y: y - start.y }
    if (!start.axis) {
      if (Math.max(Math.abs(way.x), Math.abs(way.y)) <= slop) return false
      const axis = Math.abs(way.x) > Math.abs(way.y) ? 'x' : 'y'
      if (start.isTouch && scrollsAlong(axis, start.target)) {
        start = undefined
        return false
      }
      start.axis = axis
    }
    const distance = way[start.axis]
    start.samples = addSample(start.samples, { position: distance, time })
    last = { axis: start.axis, distance }
    onMove(last)
    return true
  }

  const stop = () => {
    const stopped = last && start && { pull: last, samples: start.samples }
    start = undefined
    last = undefined
    return stopped
  }
  const cancel = () => {
    if (stop()) onCancel()
  }
  const end = (time: number) => {
    const stopped = stop()
    if (!stopped) return
    const { pull, samples } = stopped
    // Without the release, a finger that has come to rest would still count as fast.
    const velocity = touchVelocity(addSample(samples, { position: pull.distance, time })) * 1000
    suppressClick(area)
    onEnd({ ...pull, velocity })
  }

  area.addEventListener(
    'pointerdown',
    (event) => {
      if (event.pointerType === 'touch' || event.button !== 0) return
      begin(event.clientX, event.clientY, event.target, false)
      // On the window, so that the card follows the mouse wherever it goes.
      const mouse = new AbortController()
      const during = { signal: AbortSignal.any([signal, mouse.signal]) }
      window.addEventListener(
        'pointermove',
        ({ clientX, clientY, timeStamp }) => move(clientX, clientY, timeStamp),
        during,
      )
      for (const type of ['pointerup', 'pointercancel']) {
        window.addEventListener(
          type,
          ({ timeStamp }) => {
            mouse.abort()
            if (type === 'pointerup') end(timeStamp)
            else cancel()
          },
          during,
        )
      }
    },
    { signal },
  )
  // The browser would drag pictures and links as files.
  area.addEventListener('dragstart', (event) => event.preventDefault(), { signal })

  area.addEventListener(
    'touchstart',
    ({ touches, target }) => {
      const [touch, another] = touches
      if (another) cancel()
      else if (touch) begin(touch.clientX, touch.clientY, target, true)
    },
    { signal, passive: true },
  )
  area.addEventListener(
    'touchmove',
    (event) => {
      const [touch] = event.touches
      // Prevented from the first move on, the browser neither scrolls nor reloads the page.
      if (touch && move(touch.clientX, touch.clientY, event.timeStamp) && event.cancelable)
        event.preventDefault()
    },
    { signal, passive: false },
  )
  area.addEventListener('touchend', ({ timeStamp }) => end(timeStamp), { signal })
  area.addEventListener('touchcancel', cancel, { signal })
  return () => controller.abort()
}

const scrollsAlong = (axis: Axis, target: Element) =>
  axis === 'x' ? scrollsHorizontally(target) : scrollsVertically(target)

function scrollsVertically(target: Element): boolean {
  const region = target.closest('[data-walk-scroll]')
  return region !== null && region.scrollHeight - region.clientHeight > 2
}

/** The click that ends a pull opens nothing. */
function suppressClick(area: HTMLElement) {
  const controller = new AbortController()
  area.addEventListener(
    'click',
    (event) => {
      event.preventDefault()
      event.stopPropagation()
    },
    { capture: true, signal: controller.signal },
  )
  requestAnimationFrame(() => controller.abort())
}
