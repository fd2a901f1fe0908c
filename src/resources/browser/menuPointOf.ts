import type { MouseEvent } from 'react'
import { overlayBackManager } from '../../ui/controls/back/OverlayBackManager.ts'
import type { Point } from '../../ui/gestures/trackPress.ts'

/**
 * Where a `contextmenu` event opens a menu: at the pointer, or over the focused element for the menu key. Undefined for
 * a finger: some phones send the event in the middle of a drag and others never, so `trackPress` reports those.
 */
export function menuPointOf({ nativeEvent, currentTarget, target }: MouseEvent): Point | undefined {
  if (overlayBackManager.isKeyPressed) {
    const { left, top, width, height } = (
      target instanceof Element ? target : currentTarget
    ).getBoundingClientRect()
    return { x: left + width / 2, y: top + height / 2 }
  }
  if (nativeEvent instanceof PointerEvent && nativeEvent.pointerType === 'touch') return undefined
  return { x: nativeEvent.clientX, y: nativeEvent.clientY }
}
