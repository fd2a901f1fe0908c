import { addPlace, type FingerPlace, fingerSpeed } from '../motion/fingerSpeed.ts'

/** Pixels that a press may move and still be a press. */
const tolerance = 5

interface HandleListener {
  grabbed: () => void
  /** How far down from there, in pixels. */
  dragged: (travel: number) => void
  /** Speed in pixels a millisecond. */
  released: (travel: number, speed: number) => void
  pressed: () => void
}

/** Tells drags of a handle from presses. Answers the function that ends this. */
export function watchHandle(
  handle: HTMLElement,
  { grabbed, dragged, released, pressed }: HandleListener,
): () => void {
  let start: number | undefined
  let places: FingerPlace[] = []
  let wasDragged = false

  const follow = ({ clientY, timeStamp }: PointerEvent) => {
    places = addPlace(places, { place: clientY, time: timeStamp })
    return clientY - (start ?? clientY)
  }

  const listening = new AbortController()
  const { signal } = listening
  handle.addEventListener(
    'pointerdown',
    (event) => {
      if (event.button !== 0) return
      // The press would select text or take the keyboard from the field that is being written in.
      event.preventDefault()
      handle.setPointerCapture(event.pointerId)
      start = event.clientY
      places = []
      wasDragged = false
      follow(event)
      grabbed()
    },
    { signal },
  )
  handle.addEventListener(
    'pointermove',
    (event) => {
      if (start === undefined) return
      const travel = follow(event)
      wasDragged ||= Math.abs(travel) > tolerance
      dragged(travel)
    },
    { signal },
  )
  handle.addEventListener(
    'pointerup',
    (event) => {
      if (start === undefined) return
      const travel = follow(event)
      start = undefined
      if (wasDragged) released(travel, fingerSpeed(places))
    },
    { signal },
  )
  handle.addEventListener(
    'pointercancel',
    () => {
      if (start === undefined) return
      start = undefined
      released(0, 0)
    },
    { signal },
  )
  handle.addEventListener(
    'click',
    ({ detail }) => {
      // The click at the end of a drag means nothing. One from the keyboard counts no presses.
      if (!wasDragged || detail === 0) pressed()
    },
    { signal },
  )
  return () => listening.abort()
}
