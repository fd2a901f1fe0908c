import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'

/** Milliseconds of each frame in which cards may be drawn. The rest belongs to the scrolling. */
const turnLength = 8
/** What the first screen shows is drawn at once. */
const firstTurn = 8

/** Runs something in a task of its own: at once, or when the next frame is on screen. Answers the way to call it off. */
function schedule(run: () => void, waitsForFrame: boolean): () => void {
  let timer = waitsForFrame ? undefined : setTimeout(run)
  const frame = requestAnimationFrame(() => {
    timer ??= setTimeout(run)
  })
  return () => {
    cancelAnimationFrame(frame)
    clearTimeout(timer)
  }
}

/** Those that are still wanted, and the next ones. */
function afterTurn(wanted: readonly string[], done: ReadonlySet<string>, count: number): ReadonlySet<string> {
  const next = wanted.filter((id) => !done.has(id)).slice(0, count)
  return new Set([...wanted.filter((id) => done.has(id)), ...next])
}

/**
 * Lets the wanted cards be drawn one by one, the first ones first, as many in each frame as it has time for. All at
 * once would hold up the scrolling, and who scrolls on without a pause must see cards too.
 */
export function useTurns(wanted: readonly string[]): ReadonlySet<string> {
  const [done, setDone] = useState<ReadonlySet<string>>(new Set())
  const turnEnd = useRef(0)
  if (done.size === 0 && wanted.length > 0) setDone(afterTurn(wanted, done, firstTurn))

  // Others are wanted with each frame of a quick swing. To wait anew each time would never bring a card.
  const drawNext = useEffectEvent(() => flushSync(() => setDone(afterTurn(wanted, done, 1))))
  const isDone = wanted.every((id) => done.has(id))
  // biome-ignore lint/correctness/useExhaustiveDependencies: each card that is done makes way for the next
  useEffect(() => {
    if (isDone) return
    const isTurnOver = performance.now() >= turnEnd.current
    return schedule(() => {
      if (isTurnOver) turnEnd.current = performance.now() + turnLength
      drawNext()
    }, isTurnOver)
  }, [isDone, done])
  return done
}
