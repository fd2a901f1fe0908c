import { type PointerEvent, type RefObject, useRef, useState } from 'react'
import { FloatingCompanion } from '../../companion/floating/FloatingCompanion.tsx'
import type { MascotAnimation } from '../../mascot/playback/mascotAnimations.ts'
import { suppressClick } from '../../ui/gestures/trackPress.ts'
import { clampMascotPosition } from './assistantGeometry.ts'
import { trackDrag } from './trackDrag.ts'
import type { AssistantPlace } from './useAssistantPlace.ts'
import { useAssistantTexts } from './useAssistantTexts.ts'
import { usePointerParallax } from './usePointerParallax.ts'

/** A press starts a drag after this distance in pixels. After a long press, in milliseconds, the mascot looks draggable. */
const dragThreshold = 7
const longPress = 140

interface AssistantMascotProps {
  ref: RefObject<HTMLButtonElement | null>
  place: AssistantPlace
  animation: MascotAnimation
  /** Whether the user's companion is shown instead of the mascot. */
  hasCompanion: boolean
  isPageHidden: boolean
  isOpen: boolean
  isAvoiding: boolean
  isDragging: boolean
  onPress: () => void
  onDraggingChange: (isDragging: boolean) => void
  onMoved: () => void
  onOpen: () => void
}

/** The draggable mascot in the corner of every page. A click opens the assistant. */
export function AssistantMascot({
  ref,
  place,
  animation,
  hasCompanion,
  isPageHidden,
  isOpen,
  isAvoiding,
  isDragging,
  onPress,
  onDraggingChange,
  onMoved,
  onOpen,
}: AssistantMascotProps) {
  const texts = useAssistantTexts()
  const avatar = useRef<HTMLSpanElement>(null)
  const isAway = isOpen || isPageHidden
  // Keeps it mounted until the fade-out has ended.
  const [isDrawn, setDrawn] = useState(!isAway)
  if (!isAway && !isDrawn) setDrawn(true)

  usePointerParallax(avatar, !isAway && !hasCompanion, () => {
    const { mascot, size } = place.current()
    return { x: mascot.x + size / 2, y: mascot.y + size / 2 }
  })

  function press(event: PointerEvent) {
    if (event.button !== 0) return
    onPress()
    const { mascot: start, viewport, size } = place.current()
    const timer = setTimeout(() => onDraggingChange(true), longPress)
    trackDrag(event.nativeEvent, dragThreshold, {
      onMove({ x, y }) {
        onDraggingChange(true)
        onMoved()
        place.move({ mascot: clampMascotPosition({ x: start.x + x, y: start.y + y }, viewport, size) })
      },
      onEnd(hasMoved) {
        clearTimeout(timer)
        place.settle()
        onDraggingChange(false)
        if (hasMoved) suppressClick()
      },
    })
  }

  return (
    <div
      {...place.mascot}
      className="assistant-mascot"
      inert={isAway}
      data-onboarding-floating-position
      data-avoiding={isAvoiding || undefined}
      data-dragging={isDragging || undefined}
      onTransitionEnd={({ propertyName }) => propertyName === 'opacity' && setDrawn(!isAway)}
    >
      <button
        ref={ref}
        type="button"
        aria-label={texts.trigger}
        aria-expanded={isOpen}
        data-onboarding-floating-mascot
        onPointerDown={press}
        onClick={onOpen}
      >
        {/* Excludes presses on it from closing the settings. Keys go to the button and may still close them. */}
        <span ref={avatar} className="assistant-avatar mascot-box" data-above-layers>
          {isDrawn && <FloatingCompanion fallbackAnimation={animation} followPointer={!isPageHidden} />}
        </span>
      </button>
    </div>
  )
}
