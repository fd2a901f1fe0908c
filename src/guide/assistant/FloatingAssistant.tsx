import './assistant.css'
import { type PointerEvent, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useLocation } from 'react-router'
import { useFloatingSize } from '../../companion/state/useFloatingSize.ts'
import type { MascotAnimation } from '../../mascot/playback/mascotAnimations.ts'
import { desktopShell } from '../../platform/desktopShell.ts'
import { useOverlayKeys } from '../../ui/controls/back/useModal.ts'
import { useOverlayBack } from '../../ui/controls/back/useOverlayBack.tsx'
import { onDemand, useCode } from '../../ui/onDemand.tsx'
import { AssistantMascot } from './AssistantMascot.tsx'
import { clampMascotPosition, clampPanelPosition, mascotSize, panelSize } from './assistantGeometry.ts'
import { isAssistantVisibleOn } from './isAssistantVisibleOn.ts'
import { isFocusLost } from './isFocusLost.ts'
import { trackDrag } from './trackDrag.ts'
import { panelPlace, useAssistantPlace } from './useAssistantPlace.ts'
import { useAssistantTexts } from './useAssistantTexts.ts'
import { useEntryAnimation } from './useEntryAnimation.ts'
import { useSendButtonAvoidance } from './useSendButtonAvoidance.ts'

const AssistantPanel = onDemand(async () => (await import('./AssistantPanel.tsx')).AssistantPanel)

interface FloatingAssistantProps {
  /** Hides the mascot: the desktop application opens the panel. */
  desktopChatOnly?: boolean
}

/** The mascot above the pages, and the assistant's panel that it opens. */
export function FloatingAssistant({ desktopChatOnly = false }: FloatingAssistantProps) {
  const texts = useAssistantTexts()
  const { pathname } = useLocation()
  const isPageHidden = !desktopChatOnly && !isAssistantVisibleOn(pathname, window.location.hostname)
  const companionSize = useFloatingSize()
  const place = useAssistantPlace(companionSize ?? mascotSize)
  const mascot = useRef<HTMLButtonElement>(null)
  const [isWanted, setOpen] = useState(false)
  // Wait for the code: an open panel without its text field would lose the first keys.
  const isOpen = useCode(AssistantPanel, { isOpen: isWanted, onOpenChange: setOpen }) && isWanted
  const [isDragging, setDragging] = useState(false)
  const entry = useEntryAnimation(pathname, isPageHidden)
  const canAvoid = !desktopChatOnly && !isOpen && !isDragging && !isPageHidden
  const { isAvoiding, cancel } = useSendButtonAvoidance(place, canAvoid, entry.settle)

  const isShown = isOpen && !isPageHidden
  // Keeps the content mounted until the fade-out has ended.
  const [isFilled, setFilled] = useState(false)
  if (isShown && !isFilled) setFilled(true)

  const isTopmost = useOverlayBack(isShown, () => setOpen(false), pathname)
  useOverlayKeys(isShown, isTopmost, ({ key }) => key === 'Escape' && setOpen(false))
  useEffect(() => {
    if (desktopChatOnly) return desktopShell()?.onCompanionChat?.(() => setOpen(true))
  }, [desktopChatOnly])
  useEffect(() => {
    if (isOpen) return () => void (isFocusLost() && mascot.current?.focus({ preventScroll: true }))
  }, [isOpen])

  function open() {
    cancel()
    place.move({ panel: undefined })
    place.settle()
    setOpen(true)
  }

  function dragPanel(press: PointerEvent) {
    const start = panelPlace(place.current())
    const { viewport, size: mascot } = place.current()
    const size = panelSize(viewport)
    trackDrag(press.nativeEvent, 0, {
      onMove({ x, y }) {
        setDragging(true)
        entry.settle()
        const panel = clampPanelPosition({ x: start.x + x, y: start.y + y }, size)
        // When the panel closes, the mascot appears in its corner.
        const corner = { x: panel.x + size.width - mascot, y: panel.y + size.height - mascot }
        place.move({ panel, mascot: clampMascotPosition(corner, viewport, mascot) })
      },
      onEnd() {
        place.settle()
        setDragging(false)
      },
    })
  }

  if (desktopChatOnly && !isFilled) return null
  const busy = animationOf({ isPageHidden, isAvoiding, isDragging })
  return createPortal(
    // `aria-live` keeps it usable beside the settings and a note in full screen.
    <div aria-live="off">
      <section
        {...place.panel}
        role="dialog"
        aria-label={texts.title}
        className="assistant-panel"
        inert={!isShown}
        data-phase={isShown ? 'open' : 'closed'}
        data-dragging={isDragging || undefined}
        onTransitionEnd={({ target, currentTarget }) => target === currentTarget && setFilled(isShown)}
      >
        <AssistantPanel
          isOpen={isFilled}
          onOpenChange={setOpen}
          animation={busy ?? 'idle'}
          onDragStart={dragPanel}
        />
      </section>
      {!desktopChatOnly && (
        <AssistantMascot
          ref={mascot}
          animation={busy ?? entry.animation}
          onPress={cancel}
          onDraggingChange={setDragging}
          onMoved={entry.settle}
          onOpen={open}
          hasCompanion={companionSize !== undefined}
          {...{ place, isPageHidden, isOpen, isAvoiding, isDragging }}
        />
      )}
    </div>,
    document.body,
  )
}

interface Activity {
  isPageHidden: boolean
  isAvoiding: boolean
  isDragging: boolean
}

/** The animation for the mascot's current state, or undefined if it is at rest. */
function animationOf({ isPageHidden, isAvoiding, isDragging }: Activity): MascotAnimation | undefined {
  if (isPageHidden) return 'handoffOut'
  if (isAvoiding) return 'surprised'
  return isDragging ? 'dragging' : undefined
}
