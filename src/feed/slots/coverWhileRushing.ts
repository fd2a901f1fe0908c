import { rushMeter, rushSpan } from '../../platform/rushMeter.ts'

/**
 * Covers a field while the wheel rushes its cards past a resting pointer. To find, mark and paint each part that comes
 * under it takes a quarter of the time that scrolling costs. A click in the quarter second after a rush is lost, unless
 * the pointer has moved. Answers the function that ends this.
 */
export function coverWhileRushing(field: HTMLElement, area: HTMLElement): () => void {
  const isRush = rushMeter()
  let rushing: ReturnType<typeof setTimeout> | undefined

  function uncover() {
    clearTimeout(rushing)
    rushing = undefined
    field.removeAttribute('data-covered')
  }

  function turned({ deltaY, buttons }: WheelEvent) {
    // Who holds a button down selects text or carries something, and needs what is under the pointer.
    if (!isRush(deltaY) || buttons !== 0) return
    clearTimeout(rushing)
    rushing = setTimeout(uncover, rushSpan)
  }

  const listening = new AbortController()
  const options = { passive: true, signal: listening.signal }
  area.addEventListener('wheel', turned, options)
  // Not at the turn itself: that may be meant for a map or a chart in a card.
  area.addEventListener('scroll', () => field.toggleAttribute('data-covered', rushing !== undefined), options)
  area.addEventListener('pointermove', uncover, options)
  return () => {
    listening.abort()
    uncover()
  }
}
