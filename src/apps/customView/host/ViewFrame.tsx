import './viewFrame.css'
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { useTheme } from '../../../ui/controls/theme/ThemeProvider.tsx'
import { CUSTOM_VIEW_SANDBOX } from '../document/buildCustomViewDocument.ts'
import { type CustomViewMessage, parseCustomViewMessage } from '../messages/customViewMessage.ts'
import { keyboardGuard } from './KeyboardGuard.ts'
import { MessageLoad } from './MessageLoad.ts'
import { postToView } from './postToView.ts'
import { useDragsAbove } from './useDragsAbove.ts'
import { useKeyboardGuard } from './useKeyboardGuard.ts'

interface ViewFrameProps {
  frame: RefObject<HTMLIFrameElement | null>
  appId: string
  viewId: string | undefined
  /** The accessible name of the frame. */
  title: string
  /** From `buildCustomViewDocument`. */
  source: string
  /** Whether the view may play sound without a click in it. */
  canAutoplay?: boolean
  /** Whether the window is minimised. The view keeps running. */
  isMinimized?: boolean
  /** Changes when the user opens the view. Not set if another view has opened it. */
  openSignal?: number
  /** What a view sends while it is removed is its last message: it hears no answer, and can't send it again. */
  onMessage: (message: CustomViewMessage, isLast?: boolean) => void
  /** Called when the view sends so much that the page would freeze. Unmount the frame. */
  onOverload: () => void
  /** Called when the user has entered or left the view, and when it is removed while they are in it. */
  onFocusChange?: (hasFocus: boolean) => void
  /** Rendered on top of the view. */
  children?: ReactNode
  /** Rendered below the view. */
  bars?: ReactNode
}

/** Whether a message comes from this frame or from a nested one. */
function isWithin(source: MessageEventSource | null, frame: Window | null | undefined): boolean {
  let window = source && 'parent' in source ? source : null
  // A removed frame has no parent, but its last messages still arrive.
  while (window && window !== frame && window !== window.parent) window = window.parent
  return window !== null && window === frame
}

/** Milliseconds. They are on their way when the view is removed. */
const timeForLastWords = 3000

/** Reading the data deserializes it. */
function accepts(load: MessageLoad, event: MessageEvent): boolean {
  const start = performance.now()
  const { data } = event
  return load.accept(data, performance.now() - start)
}

/** Sets a frame's document. Without the base, the view could read the page's URL with its tags and search words. */
function writeDocument(frame: HTMLIFrameElement, source: string) {
  const base = document.createElement('base')
  base.href = '/'
  document.head.prepend(base)
  frame.srcdoc = source
  base.remove()
}

/** The iframe of an App's view. Use the document as the key: a second one in the same frame would add a history entry. */
export function ViewFrame({
  frame,
  appId,
  viewId = '',
  title,
  source,
  canAutoplay = false,
  isMinimized = false,
  openSignal,
  onMessage,
  onOverload,
  onFocusChange,
  children,
  bars,
}: ViewFrameProps) {
  const { t } = useTranslation()
  const guard = useKeyboardGuard(frame, viewId, { appId, isMinimized, openSignal, onFocusChange })
  const { isShielded, notice, isRemoved, enter, pressShield, scroll, showAgain } = guard
  useDragsAbove(frame)

  useLayoutEffect(() => {
    if (!isRemoved && frame.current) writeDocument(frame.current, source)
  }, [frame, source, isRemoved])

  const theme = useTheme().resolvedTheme === 'dark' ? 'dark' : 'light'
  useEffect(() => {
    postToView(frame, viewId, { action: 'theme', theme })
  }, [frame, viewId, theme])

  const lastWords = useRef<MessagePort>(null)
  const hear = useEffectEvent(onMessage)
  const receive = useEffectEvent((event: MessageEvent, load: MessageLoad) => {
    const window = frame.current?.contentWindow
    if (!isWithin(event.source, window)) return
    if (!accepts(load, event)) {
      // Unmount the frame now, or the next messages of the flood are handled first.
      return flushSync(() => {
        keyboardGuard.hideOthers()
        onOverload()
      })
    }
    const message = parseCustomViewMessage(event, window, viewId)
    if (!message) return
    const { source, origin, ports } = event
    const [port] = ports
    // While a view is removed, it sends what its user has typed last by this port: browsers no longer name its window.
    if (message.action === 'ready' && port) {
      lastWords.current?.close()
      lastWords.current = port
      port.onmessage = (event) => {
        if (!accepts(load, event)) return port.close()
        const last = parseCustomViewMessage({ source, origin, data: event.data }, window, viewId)
        if (last) hear(last, true)
      }
    }
    onMessage(message)
  })

  useEffect(() => {
    const load = new MessageLoad()
    const listen = (event: MessageEvent) => receive(event, load)
    window.addEventListener('message', listen)
    return () => {
      window.removeEventListener('message', listen)
      // The view may have given the other end to another App, which would go on in its name.
      setTimeout(() => lastWords.current?.close(), timeForLastWords)
    }
  }, [])

  return (
    <div className="view-frame">
      {/* Tab from one frame to the next fires no event on the page, so it would look like a stolen focus. The keyboard guard
          expects this button right before its frame. */}
      <button type="button" aria-label={title} className="view-entrance" onClick={enter} />
      {!isRemoved && (
        <iframe
          ref={frame}
          sandbox={CUSTOM_VIEW_SANDBOX}
          referrerPolicy="no-referrer"
          allow={canAutoplay ? 'autoplay' : undefined}
          title={title}
          // A hidden frame keeps running.
          hidden={notice !== undefined || isMinimized}
        />
      )}
      {isShielded && !notice && <div className="view-shield" onPointerDown={pressShield} onWheel={scroll} />}
      {notice && (
        <div className="view-notice">
          <p role="alert">{t(notice)}</p>
          <Button onClick={showAgain}>{t('app-show-again')}</Button>
        </div>
      )}
      {/* Also rendered if the view is hidden, because the user may be typing here. */}
      {children}
      {bars}
    </div>
  )
}
