interface PointerListener {
  onMove: (event: PointerEvent) => void
  onEnd: (event: PointerEvent) => void
  /** The browser has taken the pointer over, for example to scroll. */
  onCancel: () => void
}

/** Follows a pressed pointer until it is released, also where it leaves the element that was pressed. */
export function followPointer(
  handle: Element,
  { pointerId }: Pick<PointerEvent, 'pointerId'>,
  { onMove, onEnd, onCancel }: PointerListener,
) {
  const gesture = new AbortController()
  const on = (type: 'pointermove' | 'pointerup' | 'pointercancel', listener: (event: PointerEvent) => void) =>
    handle.addEventListener(
      type,
      (event) => {
        // Another finger on the same element.
        if (!(event instanceof PointerEvent) || event.pointerId !== pointerId) return
        if (type !== 'pointermove') gesture.abort()
        listener(event)
      },
      { signal: gesture.signal },
    )
  on('pointermove', onMove)
  on('pointerup', onEnd)
  on('pointercancel', onCancel)
  handle.setPointerCapture(pointerId)
}
