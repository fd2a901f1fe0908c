import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { avoidanceGap, avoidancePosition, mascotBox, rectsOverlap } from './assistantGeometry.ts'
import type { AssistantPlace } from './useAssistantPlace.ts'
import { watchFullscreenEditor } from './watchFullscreenEditor.ts'

/** The delay before the mascot moves away, and how long it then looks surprised. In milliseconds. */
const moveDelay = 360
const hold = 1100

/** Moves the mascot away when it covers the send button of the full-screen editor. */
export function useSendButtonAvoidance(place: AssistantPlace, isOn: boolean, onMoved: () => void) {
  const [isAvoiding, setAvoiding] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  function cancel() {
    clearTimeout(timer.current)
    timer.current = undefined
    setAvoiding(false)
  }

  const check = useEffectEvent(() => {
    if (timer.current !== undefined) return
    const { mascot, viewport, size } = place.current()
    const button = document.querySelector('[data-fullscreen-editor] [data-fullscreen-send-button]')
    const box = button?.getBoundingClientRect()
    if (!box?.width || !box.height) return
    if (!rectsOverlap(mascotBox(mascot, size), box, avoidanceGap)) return
    setAvoiding(true)
    timer.current = setTimeout(() => {
      place.move({ mascot: avoidancePosition(mascot, box, viewport, size) })
      place.settle()
      onMoved()
      timer.current = setTimeout(cancel, hold)
    }, moveDelay)
  })
  useEffect(() => {
    if (isOn) return watchFullscreenEditor(() => check())
  }, [isOn])
  useEffect(() => () => clearTimeout(timer.current), [])

  return { isAvoiding, cancel }
}
