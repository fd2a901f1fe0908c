import { type RefObject, useEffect } from 'react'

const events = ['pointerdown', 'pointerup', 'pointercancel', 'dragstart', 'dragend', 'drop']

/** Disables a frame's pointer events during a drag, or the page would miss moves and the release above the frame. */
export function useDragsAbove(frame: RefObject<HTMLIFrameElement | null>) {
  useEffect(() => {
    // When the browser itself drags something, such as a link, it fires `pointercancel` at the start.
    let isDragged = false
    const change = ({ type }: Event) => {
      if (!type.startsWith('pointer')) isDragged = type === 'dragstart'
      // If the dragged element was removed, `dragend` never fires.
      if (type === 'pointerdown') isDragged = false
      const isHeld = type === 'pointerdown' || isDragged
      frame.current?.style.setProperty('pointer-events', isHeld ? 'none' : 'auto')
    }
    for (const type of events) window.addEventListener(type, change, true)
    return () => {
      for (const type of events) window.removeEventListener(type, change, true)
    }
  }, [frame])
}
