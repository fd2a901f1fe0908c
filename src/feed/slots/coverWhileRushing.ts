import { rushMeter, rushSpan } from '../../platform/rushMeter.ts'

/** Milliseconds after a turn of the wheel in which the hand is still on it. It does not aim at anything yet. */
const handOnWheel = 100

/**
 * Covers a field while the wheel rushes its cards past the pointer. To find, mark and paint each part that comes under
 * it takes a quarter of the time that scrolling costs, and a hand that turns a wheel moves the pointer too. A click in
 * the quarter second after a rush is lost, unless the pointer has moved since the wheel stopped. Answers the function
 * that ends this.
 */
export function coverWhileRushing(field: HTMLElement, area: HTMLElement): () => void {
  const isRush = rushMeter()
  let rushing: ReturnType<typeof setTimeout> | undefined
  let turnedAt = Number.NEGATIVE_INFINITY

  function uncover() {
    clearTimeout(rushing)
    rushing = undefined
    field.removeAttribute('data-covered')
  }

  function turned({ deltaY, buttons, timeStamp }: WheelEvent) {
    turnedAt = timeStamp
    // Who holds a button down selects text or carries something, and needs what is under the pointer.
    if (!isRush(deltaY) || buttons !== 0) return
    clearTimeout(rushing)
    rushing = setTimeout(uncover, rushSpan)
  }

  function pointed({ timeStamp }: PointerEvent) {
    if (timeStamp - turnedAt > handOnWheel) uncover()
  }

  const listening = new AbortController()
  const options = { passive: true, signal: listening.signal }
  area.addEventListener('wheel', turned, options)
  // Not at the turn itself: that may be meant for a map or a chart in a card.
  area.addEventListener('scroll', () => field.toggleAttribute('data-covered', rushing !== undefined), options)
  area.addEventListener('pointermove', pointed, options)
  return () => {
    listening.abort()
    uncover()
  }
}
