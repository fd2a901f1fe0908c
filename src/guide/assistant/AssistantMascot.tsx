import { type PointerEvent, type RefObject, useRef, useState } from 'react'
import { FloatingCompanion } from '../../companion/floating/FloatingCompanion.tsx'
import type { MascotAnimation } from '../../mascot/playback/mascotAnimations.ts'
import { suppressClick } from '../../ui/gestures/trackPress.ts'
import { clampMascotPosition } from './assistantGeometry.ts'
import { trackDrag } from './trackDrag.ts'
import type { AssistantPlace } from './useAssistantPlace.ts'
import { useAssistantTexts } from './useAssistantTexts.ts'
import { usePointerParallax } from './usePointerParallax.ts'

/** Pixels from which on a press drags the mascot, and milliseconds after which it shows that it can. */
const dragThreshold = 7
const longPress = 140

interface AssistantMascotProps {
  ref: RefObject<HTMLButtonElement | null>
  place: AssistantPlace
  animation: MascotAnimation
  /** Whether people's companion stands here, and not the mascot. */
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

/** Stands in a corner of every page. People drag it out of their way, and a click opens the assistant. */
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
  // It is drawn until it has faded out.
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
        {/* A press on it leaves the settings open. Keys, which go to the button, may close them. */}
        <span ref={avatar} className="assistant-avatar mascot-box" data-above-layers>
          {isDrawn && <FloatingCompanion fallbackAnimation={animation} followPointer={!isPageHidden} />}
        </span>
      </button>
    </div>
  )
}
