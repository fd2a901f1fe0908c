import { later } from './later.ts'
import { rushMeter, rushSpan } from './rushMeter.ts'

/** Milliseconds after which a rush is over. A finger that reaches for the wheel anew takes less. */
const pause = 500

let movedAt = Number.NEGATIVE_INFINITY
let rushedAt = Number.NEGATIVE_INFINITY

function moved(isRush: boolean) {
  movedAt = performance.now()
  if (isRush) rushedAt = movedAt
}

const [scrolled, turned] = [rushMeter(), rushMeter()]
const offsets = new WeakMap<Element, number>()
const options = { capture: true, passive: true }

function onScroll({ target }: Event) {
  const area = target instanceof Element ? target : document.documentElement
  moved(scrolled(area.scrollTop - (offsets.get(area) ?? 0)))
  offsets.set(area, area.scrollTop)
}

document.addEventListener('scroll', onScroll, options)
// At the end of a list that is still loading, the wheel rushes on although nothing moves.
document.addEventListener('wheel', ({ deltaY }) => moved(turned(deltaY)), options)

const since = (time: number) => performance.now() - time

/** People neither rush, nor may they just be beginning to. */
export const isCalm = () => since(movedAt) >= rushSpan && since(rushedAt) >= pause

/** Settles when people have stopped, or scroll slower than a rush: for work that can't be cut into short tasks. */
export async function calmScrolling() {
  if (!isCalm()) await later(rushSpan)
  while (since(rushedAt) < pause) await later(pause - since(rushedAt))
}
