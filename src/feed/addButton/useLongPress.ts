import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'

/** Milliseconds. */
const longPress = 520

/** Calls back while a button is still held, or when it is released if the page was too busy before. */
export function useLongPress(onLongPress: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const pressedAt = useRef<number>(undefined)
  const wasLong = useRef(false)
  const cancel = () => {
    clearTimeout(timer.current)
    pressedAt.current = undefined
  }
  useEffect(() => () => clearTimeout(timer.current), [])

  const recognize = () => {
    cancel()
    wasLong.current = true
    onLongPress()
  }
  const onPointerDown = ({ timeStamp }: PointerEvent) => {
    cancel()
    wasLong.current = false
    pressedAt.current = timeStamp
    timer.current = setTimeout(recognize, longPress)
  }
  // Browsers handle input before timers that are due, so that the timer of a busy page comes too late.
  const onPointerUp = ({ timeStamp }: PointerEvent) => {
    if (pressedAt.current !== undefined && timeStamp - pressedAt.current >= longPress) recognize()
    else cancel()
  }
  return {
    /** Filters out the click event after a long press. Keyboard clicks have `detail` 0. */
    isClick: ({ detail }: MouseEvent) => detail === 0 || !wasLong.current,
    handlers: { onPointerDown, onPointerUp, onPointerCancel: cancel },
  }
}
