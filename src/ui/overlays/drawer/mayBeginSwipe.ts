import { phonePlatform } from '../../../platform/phoneShell.ts'

/** What answers a finger by itself. The dimmed page beside the drawer only closes it: there a swipe may begin. */
const ownGestures = `input, textarea, select, button:not([data-drawer-scrim]), a, [role="button"], [role="slider"],
  [contenteditable="true"], [data-no-sidebar-swipe]`

const modals = '.panel, [aria-modal="true"]'

/** Pixels at the screen's edge, which belong to the system's own way back. */
const systemEdge = 28

/** More than rounding makes of content that fits. */
const tolerance = 2

function scrollsSideways(element: Element): boolean {
  for (let part: Element | null = element; part; part = part === document.body ? null : part.parentElement) {
    const overflows = part.scrollWidth - part.clientWidth > tolerance
    if (overflows && ['auto', 'scroll'].includes(getComputedStyle(part).overflowX)) return true
  }
  return false
}

/** Whether a finger that touches the element at `x` may move the drawer, which has the selector `surface`. */
export function mayBeginSwipe(element: Element, x: number, isOpen: boolean, surface: string): boolean {
  if (element.closest(ownGestures)) return false
  if (document.querySelector(modals) && !element.closest(`${surface}, [data-drawer-scrim]`)) return false
  if (phonePlatform() === 'ios' && !isOpen && x <= systemEdge) return false
  return !scrollsSideways(element)
}
