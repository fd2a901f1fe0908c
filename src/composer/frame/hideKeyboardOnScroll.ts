/** Pixels of a touch that make it a scroll gesture. */
const minimumMove = 8
/** Milliseconds after a touch move in which a scroll event counts as its effect. */
const scrollDelay = 200

/** A ref callback that blurs the text, and so closes the on-screen keyboard, when the user scrolls to read. */
export function hideKeyboardOnScroll(region: HTMLElement | null) {
  if (!region) return
  let start: number | undefined
  let lastMove = Number.NEGATIVE_INFINITY
  const touch = ({ touches }: TouchEvent) => {
    start = touches[0]?.clientY
  }
  const move = ({ touches: [finger] }: TouchEvent) => {
    if (finger && start !== undefined && Math.abs(finger.clientY - start) >= minimumMove)
      lastMove = performance.now()
  }
  const scroll = () => {
    const { activeElement } = document
    if (performance.now() - lastMove > scrollDelay || !(activeElement instanceof HTMLElement)) return
    if (
      region.contains(activeElement) &&
      activeElement.matches('[contenteditable="true"], input, textarea')
    ) {
      activeElement.blur()
    }
  }
  const cleanup = new AbortController()
  const options = { passive: true, signal: cleanup.signal }
  region.addEventListener('touchstart', touch, options)
  region.addEventListener('touchmove', move, options)
  region.addEventListener('scroll', scroll, options)
  return () => cleanup.abort()
}
