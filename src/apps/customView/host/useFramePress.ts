import { type RefObject, useEffect } from 'react'

/** Milliseconds. Between two frames the page hears of no event at all. */
const interval = 200

const press = ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click']

/** Tells the page of a press that only the frame has received: it closes open popovers and raises the frame's window. */
function repeatPress(frame: HTMLIFrameElement) {
  for (const type of press) {
    frame.dispatchEvent(
      new PointerEvent(type, { bubbles: true, cancelable: true, composed: true, pointerType: 'mouse' }),
    )
  }
}

/** Repeats on the page the press by which a frame gets the focus. */
export function useFramePress(frame: RefObject<HTMLIFrameElement | null>) {
  useEffect(() => {
    let hadFocus = false
    let timer: ReturnType<typeof setTimeout> | undefined
    const look = () => {
      const hasFocus = document.activeElement === frame.current
      // A view can also take the focus by itself, at any time.
      if (hasFocus && !hadFocus && frame.current && navigator.userActivation.isActive) {
        repeatPress(frame.current)
      }
      hadFocus = hasFocus
      if (document.activeElement instanceof HTMLIFrameElement) timer = setTimeout(look, interval)
    }
    const leave = () => {
      clearTimeout(timer)
      // Not at once: who is typing on the page gets the focus back from a view that has taken it.
      timer = setTimeout(look)
    }
    const comeBack = () => {
      clearTimeout(timer)
      hadFocus = false
    }
    window.addEventListener('blur', leave)
    window.addEventListener('focus', comeBack)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('blur', leave)
      window.removeEventListener('focus', comeBack)
    }
  }, [frame])
}
