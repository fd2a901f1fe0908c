import { sleep } from './sleep.ts'

/** Milliseconds without a scroll event after which scrolling counts as over. */
const pause = 200

let scrolledAt = Number.NEGATIVE_INFINITY
const onScroll = () => {
  scrolledAt = performance.now()
}
// At the end of a list that is still loading, the wheel turns without scroll events.
for (const type of ['scroll', 'wheel']) {
  document.addEventListener(type, onScroll, { capture: true, passive: true })
}

export const isAtRest = () => performance.now() - scrolledAt >= pause

/** Resolves when nobody scrolls: for work that blocks the main thread, such as rendering a diagram. */
export async function scrollRest() {
  while (!isAtRest()) await sleep(pause)
}
