/** The drawer's width: a strip of the page stays in sight beside it. In pixels, as its stylesheet has it. */
export const drawerWidth = (viewport: number) => Math.max(0, Math.min(0.76 * viewport, 320, viewport - 80))

/** Pixels that a finger travels before its direction counts. */
const undecided = 12
/** How much more sideways than up or down a swipe must go: everything else scrolls the page. */
const dominance = 1.8

/** What a finger's travel means for the drawer: "cancelled" leaves it to the page. */
export function swipeAxis(x: number, y: number, isOpen: boolean): 'pending' | 'horizontal' | 'cancelled' {
  if (Math.max(Math.abs(x), Math.abs(y)) < undecided) return 'pending'
  const leadsOn = isOpen ? x < 0 : x > 0
  return leadsOn && Math.abs(x) >= dominance * Math.abs(y) ? 'horizontal' : 'cancelled'
}

/** Pixels per millisecond from which on a flick decides alone. */
const flick = 0.45

/** Whether the drawer ends open when it is let go, by the share of it in sight and the finger's speed. */
export const endsOpen = (wasOpen: boolean, share: number, speed: number): boolean =>
  wasOpen ? share > 0.58 && speed >= -flick : share >= 0.42 || speed > flick
