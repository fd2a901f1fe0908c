import { type MouseEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { insideWindow, type Place } from './buttonPlace.ts'

/** Milliseconds that a press lasts before it picks the button up. */
const longPress = 450

const windowSize = () => ({ width: window.innerWidth, height: window.innerHeight })

interface Drag {
  pointerId: number
  /** Where the button stands relative to the pointer. */
  offset: Place
}

/** Lets people pick a button up with a long press and put it elsewhere. */
export function useButtonDrag(place: Place | undefined, onDrop: (place: Place) => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const drag = useRef<Drag>(undefined)
  const wasDragged = useRef(false)
  /** While the button is in people's hands. */
  const [held, setHeld] = useState<Place>()
  useEffect(() => () => clearTimeout(timer.current), [])

  const onPointerDown = ({ currentTarget, pointerId, clientX, clientY }: PointerEvent) => {
    clearTimeout(timer.current)
    wasDragged.current = false
    if (!place) return
    timer.current = setTimeout(() => {
      drag.current = { pointerId, offset: { x: place.x - clientX, y: place.y - clientY } }
      currentTarget.setPointerCapture(pointerId)
      setHeld(place)
    }, longPress)
  }

  const onPointerMove = (event: PointerEvent) => {
    if (!drag.current) return
    event.preventDefault()
    const { offset } = drag.current
    setHeld(insideWindow({ x: event.clientX + offset.x, y: event.clientY + offset.y }, windowSize()))
  }

  const drop = () => {
    clearTimeout(timer.current)
    if (!drag.current) return
    drag.current = undefined
    wasDragged.current = true
    setHeld(undefined)
    if (held) onDrop(held)
  }

  return {
    held,
    /** A click follows the release of the button too. Those of a keyboard have no count, and always mean it. */
    isClick: ({ detail }: MouseEvent) => detail === 0 || !wasDragged.current,
    handlers: { onPointerDown, onPointerMove, onPointerUp: drop, onPointerCancel: drop },
  }
}
