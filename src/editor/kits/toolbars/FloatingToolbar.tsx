import './toolbars.css'
import { useEditorReadOnly, useEditorRef, usePluginOption } from 'platejs/react'
import { type CSSProperties, type ReactNode, use, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { findPortalContainer } from '../../../ui/controls/floating/portalContainer.ts'
import { AiChatPlugin } from '../../ai/chat/AiChatPlugin.ts'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'
import { Toolbar, TooltipSide } from '../../tools/toolbar/Toolbar.tsx'
import { NewLinkPlugin } from '../../writing/inline/newLink.ts'
import { FloatingToolbarButtons } from './FloatingToolbarButtons.tsx'
import { type FloatingToolbarPosition, getFloatingToolbarPosition } from './floatingPosition.ts'

/** The toolbar beside selected text. */
export function SelectionToolbar() {
  const isReadOnly = useEditorReadOnly()
  const isLinking = usePluginOption(NewLinkPlugin, 'isOpen')
  const isAsking = usePluginOption(AiChatPlugin, 'open')
  if (isLinking || isAsking) return null
  return (
    <FloatingToolbar>
      <FloatingToolbarButtons isReadOnly={isReadOnly} />
    </FloatingToolbar>
  )
}

/** Shows its children beside the selected text, and nothing without one. */
export function FloatingToolbar({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  const position = usePosition()
  const place = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    // CSS keeps both ends on the screen.
    const { current } = place
    current?.style.setProperty('--half', `${current.offsetWidth / 2}px`)
  })
  if (!position) return null
  const { left, top, placement } = position
  const style: CSSProperties & Record<`--${string}`, string> = { '--left': `${left}px`, '--top': `${top}px` }
  return createPortal(
    <div
      ref={place}
      className="floating-toolbar-place overlay-floating"
      data-placement={placement}
      style={style}
    >
      <TooltipSide value={placement}>
        <Toolbar aria-label={t('selected-text')} className="floating-toolbar">
          {children}
        </Toolbar>
      </TooltipSide>
    </div>,
    // The page behind a dialog is inert.
    findPortalContainer() ?? document.body,
  )
}

/** Follows the selection, at most once a frame. */
function usePosition(): FloatingToolbarPosition | undefined {
  const editor = useEditorRef()
  const formattingBar = use(EditorHostContext)?.toolbarPortal
  const [position, setPosition] = useState<FloatingToolbarPosition>()
  useEffect(() => {
    let isPressed = false
    const update = () => {
      frame = 0
      const root = editor.api.toDOMNode(editor)
      const next = root && getFloatingToolbarPosition(root, formattingBar)
      // It would come under the pointer that is still selecting.
      setPosition((last) => (isSame(last, next) || (isPressed && next) ? last : next))
    }
    const handlePress = ({ type, target }: PointerEvent) => {
      const root = editor.api.toDOMNode(editor)
      isPressed = type === 'pointerdown' && target instanceof Node && root?.contains(target) === true
      schedule()
    }
    let frame = requestAnimationFrame(update)
    const schedule = () => {
      if (frame === 0) frame = requestAnimationFrame(update)
    }
    const controller = new AbortController()
    const options = { signal: controller.signal, capture: true, passive: true }
    for (const type of ['selectionchange', 'keyup', 'scroll']) {
      document.addEventListener(type, schedule, options)
    }
    for (const type of ['pointerdown', 'pointerup', 'pointercancel'] as const) {
      document.addEventListener(type, handlePress, options)
    }
    window.addEventListener('resize', schedule, options)
    return () => {
      controller.abort()
      cancelAnimationFrame(frame)
    }
  }, [editor, formattingBar])
  return position
}

const isSame = (one?: FloatingToolbarPosition, other?: FloatingToolbarPosition) =>
  one?.left === other?.left && one?.top === other?.top && one?.placement === other?.placement
