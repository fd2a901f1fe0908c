import { type MouseEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { insideWindow, type Place, windowSize } from './buttonPlace.ts'

/** Milliseconds. */
const longPress = 450

interface Drag {
  pointerId: number
  /** The position of the button relative to the pointer. */
  offset: Place
}

/** Makes a button draggable after a long press. */
export function useButtonDrag(place: Place | undefined, onDrop: (place: Place) => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const drag = useRef<Drag>(undefined)
  const wasDragged = useRef(false)
  /** The position during a drag. */
  const [dragged, setDragged] = useState<Place>()
  useEffect(() => () => clearTimeout(timer.current), [])

  const onPointerDown = ({ currentTarget, pointerId, clientX, clientY }: PointerEvent) => {
    clearTimeout(timer.current)
    wasDragged.current = false
    if (!place) return
    timer.current = setTimeout(() => {
      drag.current = { pointerId, offset: { x: place.x - clientX, y: place.y - clientY } }
      currentTarget.setPointerCapture(pointerId)
      setDragged(place)
    }, longPress)
  }

  const onPointerMove = (event: PointerEvent) => {
    if (!drag.current) return
    event.preventDefault()
    const { offset } = drag.current
    setDragged(insideWindow({ x: event.clientX + offset.x, y: event.clientY + offset.y }, windowSize()))
  }

  const drop = () => {
    clearTimeout(timer.current)
    if (!drag.current) return
    drag.current = undefined
    wasDragged.current = true
    setDragged(undefined)
    if (dragged) onDrop(dragged)
  }

  return {
    dragged,
    /** Filters out the click event after a drag. Keyboard clicks have `detail` 0. */
    isClick: ({ detail }: MouseEvent) => detail === 0 || !wasDragged.current,
    handlers: { onPointerDown, onPointerMove, onPointerUp: drop, onPointerCancel: drop },
  }
}
