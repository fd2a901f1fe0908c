import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { keyboardGuard } from './KeyboardGuard.ts'
import { postToView } from './postToView.ts'

/** Prevents a view from receiving keystrokes unless the user has focused it. */
export function useKeyboardGuard(
  frame: RefObject<HTMLIFrameElement | null>,
  viewId: string,
  isMinimized: boolean,
  onFocusChange?: (hasFocus: boolean) => void,
) {
  const [isShielded, setShielded] = useState(false)
  const [isHidden, setHidden] = useState(false)
  const isShown = !isHidden && !isMinimized
  const changeFocus = useEffectEvent((hasFocus: boolean) => onFocusChange?.(hasFocus))
  useEffect(() => {
    if (!isShown || !frame.current) return
    return keyboardGuard.guard(frame.current, {
      setShielded,
      hide: () => setHidden(true),
      resume: () => postToView(frame, viewId, { action: 'focus' }),
      onFocusChange: (hasFocus) => changeFocus(hasFocus),
    })
  }, [frame, viewId, isShown])
  return {
    isShielded,
    isHidden,
    enter: () => frame.current && keyboardGuard.enter(frame.current),
    scroll: () => frame.current && keyboardGuard.scroll(frame.current),
    showAgain: () => setHidden(false),
  }
}
