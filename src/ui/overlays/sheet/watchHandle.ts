import { addSample, type TouchSample, touchVelocity } from '../motion/touchVelocity.ts'

/** Pixels that the pointer may move during a click. */
const clickTolerance = 5

interface HandleListener {
  onDragStart: () => void
  /** `travel` is the distance downwards from the start, in pixels. */
  onDrag: (travel: number) => void
  /** The velocity is in pixels per millisecond. */
  onRelease: (travel: number, velocity: number) => void
  onClick: () => void
}

/** Distinguishes drags of a handle from clicks. Returns a cleanup function. */
export function watchHandle(
  handle: HTMLElement,
  { onDragStart, onDrag, onRelease, onClick }: HandleListener,
): () => void {
  let startY: number | undefined
  let samples: TouchSample[] = []
  let wasDragged = false

  const follow = ({ clientY, timeStamp }: PointerEvent) => {
    samples = addSample(samples, { position: clientY, time: timeStamp })
    return clientY - (startY ?? clientY)
  }

  const controller = new AbortController()
  const { signal } = controller
  handle.addEventListener(
    'pointerdown',
    (event) => {
      if (event.button !== 0) return
      // Prevents text selection, and keeps the focus in the field that is being edited.
      event.preventDefault()
      handle.setPointerCapture(event.pointerId)
      startY = event.clientY
      samples = []
      wasDragged = false
      follow(event)
      onDragStart()
    },
    { signal },
  )
  handle.addEventListener(
    'pointermove',
    (event) => {
      if (startY === undefined) return
      const travel = follow(event)
      wasDragged ||= Math.abs(travel) > clickTolerance
      onDrag(travel)
    },
    { signal },
  )
  handle.addEventListener(
    'pointerup',
    (event) => {
      if (startY === undefined) return
      const travel = follow(event)
      startY = undefined
      if (wasDragged) onRelease(travel, touchVelocity(samples))
    },
    { signal },
  )
  handle.addEventListener(
    'pointercancel',
    () => {
      if (startY === undefined) return
      startY = undefined
      onRelease(0, 0)
    },
    { signal },
  )
  handle.addEventListener(
    'click',
    ({ detail }) => {
      // Ignores the click after a drag. Clicks from the keyboard have a `detail` of 0.
      if (!wasDragged || detail === 0) onClick()
    },
    { signal },
  )
  return () => controller.abort()
}
