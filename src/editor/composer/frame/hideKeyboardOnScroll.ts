/** Pixels before a finger means to scroll, and how long a scroll after that is its doing, in milliseconds. */
const intent = 8
const effect = 200

/** For the `ref` of a document on a phone: who scrolls through it reads, and needs the room of the keyboard. */
export function hideKeyboardOnScroll(region: HTMLElement | null) {
  if (!region) return
  let start: number | undefined
  let lastMove = Number.NEGATIVE_INFINITY
  const touch = ({ touches }: TouchEvent) => {
    start = touches[0]?.clientY
  }
  const move = ({ touches: [finger] }: TouchEvent) => {
    if (finger && start !== undefined && Math.abs(finger.clientY - start) >= intent)
      lastMove = performance.now()
  }
  const scroll = () => {
    const { activeElement } = document
    if (performance.now() - lastMove > effect || !(activeElement instanceof HTMLElement)) return
    if (
      region.contains(activeElement) &&
      activeElement.matches('[contenteditable="true"], input, textarea')
    ) {
      activeElement.blur()
    }
  }
  const ending = new AbortController()
  const options = { passive: true, signal: ending.signal }
  region.addEventListener('touchstart', touch, options)
  region.addEventListener('touchmove', move, options)
  region.addEventListener('scroll', scroll, options)
  return () => ending.abort()
}
