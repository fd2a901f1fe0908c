/** In pixels, the same as in the stylesheet: a strip of the page stays visible beside the drawer. */
export const drawerWidth = (viewport: number) => Math.max(0, Math.min(0.76 * viewport, 320, viewport - 80))

/** Pixels that a finger must move before its direction is determined. */
const slop = 12
/** The minimum ratio of horizontal to vertical movement: everything else scrolls the page. */
const minimumRatio = 1.8

/** Whether a touch swipes the drawer. "cancelled" leaves it to the page. */
export function swipeAxis(x: number, y: number, isOpen: boolean): 'pending' | 'horizontal' | 'cancelled' {
  if (Math.max(Math.abs(x), Math.abs(y)) < slop) return 'pending'
  const isTowardsOtherState = isOpen ? x < 0 : x > 0
  return isTowardsOtherState && Math.abs(x) >= minimumRatio * Math.abs(y) ? 'horizontal' : 'cancelled'
}

/** The velocity of a flick, which counts whatever its distance, in pixels per millisecond. */
const flickVelocity = 0.45

/** Whether a released drawer ends open, by its visible share and the finger's velocity. */
export const endsOpen = (wasOpen: boolean, share: number, velocity: number): boolean =>
  wasOpen ? share > 0.58 && velocity >= -flickVelocity : share >= 0.42 || velocity > flickVelocity
