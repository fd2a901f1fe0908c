/** Milliseconds after the last turn of the wheel in which the pointer aims at nothing yet. */
const rest = 250

/**
 * Covers a field while the wheel scrolls it. The browser finds, marks and paints each part that comes under the pointer,
 * and tells the page of it: that takes a quarter of the time that scrolling costs, and cards would flicker on the way.
 * Answers the function that ends this.
 */
export function coverWhileScrolling(field: HTMLElement, area: HTMLElement): () => void {
  let resting: ReturnType<typeof setTimeout> | undefined
  let isCoverPressed = false

  function uncover() {
    clearTimeout(resting)
    resting = undefined
    field.removeAttribute('data-covered')
  }

  function turned({ buttons }: WheelEvent) {
    // Who holds a button down selects text or carries something, and needs what is under the pointer.
    if (buttons !== 0) return
    clearTimeout(resting)
    resting = setTimeout(uncover, rest)
  }

  function pressed({ target }: PointerEvent) {
    isCoverPressed = target === field && 'covered' in field.dataset
    if (isCoverPressed) uncover()
  }

  /** Who is quicker than the cover presses what they see. */
  function clicked(event: MouseEvent) {
    if (!isCoverPressed || event.target !== field) return
    isCoverPressed = false
    const seen = document.elementFromPoint(event.clientX, event.clientY)
    if (seen !== field && field.contains(seen)) seen?.dispatchEvent(new MouseEvent('click', event))
  }

  const listening = new AbortController()
  const options = { passive: true, signal: listening.signal }
  area.addEventListener('wheel', turned, options)
  // Not at the turn itself: that may be meant for a map or a chart in a card.
  area.addEventListener('scroll', () => field.toggleAttribute('data-covered', resting !== undefined), options)
  field.addEventListener('pointerdown', pressed, options)
  field.addEventListener('click', clicked, options)
  return () => {
    listening.abort()
    uncover()
  }
}
