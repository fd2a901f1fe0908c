import './viewFrame.css'
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { useTheme } from '../../../ui/controls/theme/ThemeProvider.tsx'
import { CUSTOM_VIEW_SANDBOX } from '../document/buildCustomViewDocument.ts'
import { type CustomViewMessage, parseCustomViewMessage } from '../messages/customViewMessage.ts'
import { MessageLoad } from './MessageLoad.ts'
import { postToView } from './postToView.ts'
import { useDragsAbove } from './useDragsAbove.ts'
import { useKeyboardGuard } from './useKeyboardGuard.ts'

interface ViewFrameProps {
  frame: RefObject<HTMLIFrameElement | null>
  viewId: string | undefined
  /** Names the frame for screen readers. */
  title: string
  /** From `buildCustomViewDocument`. */
  source: string
  /** Sound may begin without a press in the view. */
  canAutoplay?: boolean
  /** Its window can't be seen, but the view goes on. */
  isMinimized?: boolean
  onMessage: (message: CustomViewMessage) => void
  /** The view sends so much that the page would freeze. The frame must go. */
  onOverload: () => void
  /** What the page shows above the view. */
  children?: ReactNode
  /** What the page says below it. */
  bars?: ReactNode
}

/** Whether a message comes from a frame or from one inside it. */
function isWithin(source: MessageEventSource | null, frame: Window | null | undefined): boolean {
  let window = source && 'parent' in source ? source : null
  // A frame that has been removed has no parent, but its last messages still arrive.
  while (window && window !== frame && window !== window.parent) window = window.parent
  return window !== null && window === frame
}

/** Begins a frame's document. It would get the address of the page as its base, with the tags and words that people search for. */
function writeDocument(frame: HTMLIFrameElement, source: string) {
  const base = document.createElement('base')
  base.href = '/'
  document.head.prepend(base)
  frame.srcdoc = source
  base.remove()
}

/** The frame of an App's view. Mount a new one for each document: a frame keeps the documents before it for Back. */
export function ViewFrame({
  frame,
  viewId = '',
  title,
  source,
  canAutoplay = false,
  isMinimized = false,
  onMessage,
  onOverload,
  children,
  bars,
}: ViewFrameProps) {
  const { t } = useTranslation()
  const { isShielded, isHidden, enter, scroll, showAgain } = useKeyboardGuard(frame, viewId, isMinimized)
  useDragsAbove(frame)

  useLayoutEffect(() => {
    if (frame.current) writeDocument(frame.current, source)
  }, [frame, source])

  const theme = useTheme().resolvedTheme === 'dark' ? 'dark' : 'light'
  useEffect(() => {
    postToView(frame, viewId, { action: 'theme', theme })
  }, [frame, viewId, theme])

  const receive = useEffectEvent((event: MessageEvent, load: MessageLoad) => {
    const window = frame.current?.contentWindow
    if (!isWithin(event.source, window)) return
    const start = performance.now()
    const { data } = event
    // The next messages of the flood would come before React's own turn.
    if (!load.accept(data, performance.now() - start)) return flushSync(onOverload)
    const message = parseCustomViewMessage(event, window, viewId)
    if (message) onMessage(message)
  })

  useEffect(() => {
    const load = new MessageLoad()
    const listen = (event: MessageEvent) => receive(event, load)
    window.addEventListener('message', listen)
    return () => window.removeEventListener('message', listen)
  }, [])

  return (
    <div className="view-frame">
      {/* The page hears of no Tab from one frame to the next, and would take it for a theft of the focus. */}
      <button type="button" aria-label={title} className="view-entrance" onClick={enter} />
      <iframe
        ref={frame}
        sandbox={CUSTOM_VIEW_SANDBOX}
        referrerPolicy="no-referrer"
        allow={canAutoplay ? 'autoplay' : undefined}
        title={title}
        // A hidden frame can't take the focus, and goes on where it was.
        hidden={isHidden || isMinimized}
      />
      {isShielded && !isHidden && <div className="view-shield" onPointerDown={enter} onWheel={scroll} />}
      {isHidden && (
        <div className="view-notice">
          <p role="alert">{t('app-took-focus')}</p>
          <Button onClick={showAgain}>{t('app-show-again')}</Button>
        </div>
      )}
      {/* Also above a hidden view: the user may be writing there. */}
      {children}
      {bars}
    </div>
  )
}
