/** Pixels that the sheet's compact form shows at least, the bar at its lower edge included. */
const smallest = 148
const bar = 104

/** How high a sheet in its compact form is for content of this height. */
export const compactSheetHeight = (content: number, maximum: number): number =>
  Math.min(maximum, Math.max(smallest, Math.ceil(content) + bar))

const between = (lowest: number, value: number, highest: number) => Math.min(highest, Math.max(lowest, value))

/** Whether a finger went far enough, or far and fast enough. All in pixels and milliseconds. */
const goesOn = (travel: number, speed: number, far: number, flick: { travel: number; speed: number }) =>
  travel >= far || (travel >= flick.travel && speed >= flick.speed)

export type SheetGoal = 'expand' | 'collapse' | 'dismiss'

interface ReleasedSheet {
  isExpanded: boolean
  /** Downwards from where the finger began. */
  travel: number
  speed: number
  height: number
  /** From the compact form to the expanded one. */
  way: number
  canDismiss: boolean
  /** What pulling the expanded sheet down does. */
  expandedDrag: 'collapse' | 'dismiss'
}

/** Where a sheet goes when the finger lets go of it. */
export function sheetRelease({
  isExpanded,
  travel,
  speed,
  height,
  way,
  canDismiss,
  expandedDrag,
}: ReleasedSheet): SheetGoal {
  const step = between(96, 0.3 * way, 180)
  const light = { travel: 20, speed: 0.55 }
  const goesDown = goesOn(travel, speed, step, light)
  if (!isExpanded) {
    if (goesDown && canDismiss) return 'dismiss'
    return goesOn(-travel, -speed, step, light) ? 'expand' : 'collapse'
  }
  if (expandedDrag === 'collapse' || !canDismiss) return goesDown ? 'collapse' : 'expand'
  return goesOn(travel, speed, dismissDistance(height), { travel: 48, speed: 0.9 }) ? 'dismiss' : 'expand'
}

/** How far down an expanded sheet of this height must be pulled to close. */
export const dismissDistance = (height: number) => between(160, Math.round(0.28 * height), 260)
