import {
  type PointerEvent,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { keyboardGuard } from './KeyboardGuard.ts'
import { postToView } from './postToView.ts'

/** Apps that have stolen the focus. Embedded again and again, such an App would hear a letter each time. */
const thieves = new Set<string>()

interface GuardOptions {
  appId: string
  isMinimized: boolean
  /** Changes when the user opens the view. Not set if another view has embedded it. */
  openSignal?: number
  onFocusChange?: (hasFocus: boolean) => void
}

/** Set while a view is hidden. */
interface Hidden {
  /** The text that is shown in its place. */
  notice: string
  /** Even a hidden frame can take the focus, so it is removed then. */
  isRemoved: boolean
}

/** Prevents a view from receiving keystrokes unless the user has focused it. */
export function useKeyboardGuard(
  frame: RefObject<HTMLIFrameElement | null>,
  viewId: string,
  { appId, isMinimized, openSignal, onFocusChange }: GuardOptions,
) {
  const [isShielded, setShielded] = useState(false)
  const isEmbedded = openSignal === undefined
  const [hidden, setHidden] = useState<Hidden | undefined>(() =>
    isEmbedded && thieves.has(appId) ? { notice: 'app-took-focus', isRemoved: true } : undefined,
  )
  const isRemoved = hidden?.isRemoved ?? false
  const isShown = !hidden && !isMinimized
  const wasEntered = useRef(false)
  const changeFocus = useEffectEvent((hasFocus: boolean) => {
    wasEntered.current ||= hasFocus
    onFocusChange?.(hasFocus)
  })
  const hide = useEffectEvent((isThief: boolean) => {
    if (!isThief) return setHidden({ notice: 'app-hidden-beside-busy', isRemoved: false })
    thieves.add(appId)
    const isClosed = isEmbedded || !isShown
    const notice = isClosed && wasEntered.current ? 'app-took-focus-closed' : 'app-took-focus'
    setHidden({ notice, isRemoved: isClosed })
  })
  useLayoutEffect(() => {
    if (isRemoved || !frame.current) return
    return keyboardGuard.guard(frame.current, {
      setShielded,
      hide: (isThief) => hide(isThief),
      resume: () => postToView(frame, viewId, { action: 'focus' }),
      onFocusChange: (hasFocus) => changeFocus(hasFocus),
    })
  }, [frame, viewId, isRemoved])
  useLayoutEffect(() => {
    if (!isShown && frame.current) keyboardGuard.leave(frame.current)
  }, [frame, isShown])
  useEffect(() => {
    if (openSignal !== undefined && frame.current) keyboardGuard.open(frame.current)
  }, [frame, openSignal])
  function pressShield({ pointerType, button, nativeEvent }: PointerEvent) {
    if (!frame.current) return
    const { offsetX: x, offsetY: y } = nativeEvent
    keyboardGuard.enter(frame.current, () => {
      // A finger may be about to scroll.
      if (pointerType === 'mouse' && button === 0) postToView(frame, viewId, { action: 'press', x, y })
    })
  }
  return {
    isShielded,
    notice: hidden?.notice,
    isRemoved,
    enter: () => frame.current && keyboardGuard.enter(frame.current),
    pressShield,
    scroll: () => frame.current && keyboardGuard.hover(frame.current),
    showAgain: () => {
      thieves.delete(appId)
      if (isRemoved) wasEntered.current = false
      setHidden(undefined)
    },
  }
}
