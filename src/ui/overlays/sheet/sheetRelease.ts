import { clamp } from '../../../platform/clamp.ts'

export type SheetGoal = 'expand' | 'collapse' | 'dismiss'

interface ReleasedSheet {
  isExpanded: boolean
  /** Pixels downwards from the start of the drag. */
  travel: number
  /** Pixels per millisecond, downwards. */
  velocity: number
  height: number
  /** Pixels between the compact and the expanded position. */
  expandDistance: number
  canDismiss: boolean
  /** What dragging the expanded sheet down does. */
  expandedDrag: 'collapse' | 'dismiss'
}

/** Where a sheet goes when it is released. */
export function sheetRelease({
  isExpanded,
  travel,
  velocity,
  height,
  expandDistance,
  canDismiss,
  expandedDrag,
}: ReleasedSheet): SheetGoal {
  const distance = clamp(0.3 * expandDistance, 96, 180)
  const flick = { travel: 20, velocity: 0.55 }
  const goesDown = isFarOrFast(travel, velocity, distance, flick)
  if (!isExpanded) {
    if (goesDown && canDismiss) return 'dismiss'
    return isFarOrFast(-travel, -velocity, distance, flick) ? 'expand' : 'collapse'
  }
  if (expandedDrag === 'collapse' || !canDismiss) return goesDown ? 'collapse' : 'expand'
  return isFarOrFast(travel, velocity, dismissDistance(height), { travel: 48, velocity: 0.9 })
    ? 'dismiss'
    : 'expand'
}

/** How far an expanded sheet of this height must be dragged down to close. */
export const dismissDistance = (height: number) => clamp(Math.round(0.28 * height), 160, 260)

/** Whether a drag exceeds the distance, or is a flick. */
const isFarOrFast = (
  travel: number,
  velocity: number,
  distance: number,
  flick: { travel: number; velocity: number },
) => travel >= distance || (travel >= flick.travel && velocity >= flick.velocity)

/** In pixels, including the toolbar at its lower edge. */
const minimumCompactHeight = 148
const toolbarHeight = 104

/** The height of a compact sheet for content of this height. */
export const compactSheetHeight = (content: number, maximum: number): number =>
  Math.min(maximum, Math.max(minimumCompactHeight, Math.ceil(content) + toolbarHeight))
