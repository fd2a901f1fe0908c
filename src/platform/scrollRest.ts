/** Milliseconds without a movement after which somebody has stopped. A finger that reaches for the wheel anew takes less. */
const pause = 500

let movedAt = Number.NEGATIVE_INFINITY

// At the end of a list that is still loading, people go on although nothing moves.
for (const movement of ['scroll', 'wheel', 'touchmove']) {
  document.addEventListener(movement, () => (movedAt = performance.now()), { capture: true, passive: true })
}

/** Milliseconds that are left until the scrolling counts as over. */
const timeLeft = () => movedAt + pause - performance.now()

export const isScrolling = () => timeLeft() > 0

/** Settles as soon as nobody scrolls: for work that can't be cut into short tasks. */
export async function scrollRest() {
  while (isScrolling()) await new Promise((resolve) => setTimeout(resolve, timeLeft()))
}
