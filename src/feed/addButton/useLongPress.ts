import { type MouseEvent, useEffect, useRef } from 'react'

/** Milliseconds. */
const longPress = 520

/** Calls back while a button is still held. */
export function useLongPress(onLongPress: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const wasLong = useRef(false)
  const cancel = () => clearTimeout(timer.current)
  useEffect(() => () => clearTimeout(timer.current), [])

  const onPointerDown = () => {
    cancel()
    wasLong.current = false
    timer.current = setTimeout(() => {
      wasLong.current = true
      onLongPress()
    }, longPress)
  }
  return {
    /** Filters out the click event after a long press. Keyboard clicks have `detail` 0. */
    isClick: ({ detail }: MouseEvent) => detail === 0 || !wasLong.current,
    handlers: { onPointerDown, onPointerUp: cancel, onPointerCancel: cancel },
  }
}
