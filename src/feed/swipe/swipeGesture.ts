import { clamp } from '../../platform/clamp.ts'

/** Pixels of both actions together, and so the furthest that a card moves. */
export const actionWidth = 160
/** Milliseconds. */
export const longPress = { charge: 500, lift: 130, menu: 180, close: 390 }
const directionLock = 12
const horizontalRatio = 1.5
const openThreshold = -80

/** Moving this far cancels a long press. */
export const moveCancel = 10

export const directionOf = (dx: number, dy: number): 'horizontal' | 'vertical' | undefined => {
  const [x, y] = [Math.abs(dx), Math.abs(dy)]
  if (Math.max(x, y) < directionLock) return undefined
  return x > horizontalRatio * y ? 'horizontal' : 'vertical'
}

export const swipedTo = (base: number, dx: number) => clamp(base + dx, -actionWidth, 0)

export const isOpenAfter = (offset: number) => offset < openThreshold

/** Where a lifted card comes to rest, so that the menu fits below it. */
export function liftedPlace(cardHeight: number, viewportHeight: number) {
  const height = Math.min(cardHeight, Math.max(168, 0.34 * viewportHeight))
  const margin = Math.max(72, 0.065 * viewportHeight)
  const top = Math.min(margin, Math.max(16, viewportHeight - height - 220))
  return { height, top, menuTop: Math.min(viewportHeight - 72, top + height + 14) }
}
