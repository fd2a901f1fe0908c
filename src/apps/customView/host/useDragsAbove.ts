import { type RefObject, useEffect } from 'react'

const events = ['pointerdown', 'pointerup', 'pointercancel', 'dragstart', 'dragend', 'drop']

/** Keeps a frame from swallowing the moves and the release of what is dragged over it. */
export function useDragsAbove(frame: RefObject<HTMLIFrameElement | null>) {
  useEffect(() => {
    // The browser cancels the pointer when it drags something itself, such as a link.
    let isDragged = false
    const change = ({ type }: Event) => {
      if (!type.startsWith('pointer')) isDragged = type === 'dragstart'
      // What was dragged may have been removed, and its end then goes unheard.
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
