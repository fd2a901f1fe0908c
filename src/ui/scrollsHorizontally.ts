/** Pixels by which rounding can make fitting content overflow. */
const roundingTolerance = 2

/** Whether the element, or one around it, can be scrolled sideways. */
export function scrollsHorizontally(element: Element): boolean {
  for (let part: Element | null = element; part; part = part === document.body ? null : part.parentElement) {
    const overflows = part.scrollWidth - part.clientWidth > roundingTolerance
    if (overflows && ['auto', 'scroll'].includes(getComputedStyle(part).overflowX)) return true
  }
  return false
}
