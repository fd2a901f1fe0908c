import { useEffect, useEffectEvent, useState } from 'react'
import { flushSync } from 'react-dom'

/** What the first screen shows is drawn at once. */
const firstTurn = 8

/** Those that are still wanted, and the next ones. */
function afterTurn(wanted: readonly string[], done: ReadonlySet<string>, count: number): ReadonlySet<string> {
  const next = wanted.filter((id) => !done.has(id)).slice(0, count)
  return new Set([...wanted.filter((id) => done.has(id)), ...next])
}

/**
 * Lets the wanted cards be drawn one by one, the first ones first, each in a task of its own: the browser can paint and
 * answer between any two. All at once would hold up the scrolling.
 */
export function useTurns(wanted: readonly string[]): ReadonlySet<string> {
  const [done, setDone] = useState<ReadonlySet<string>>(new Set())
  if (done.size === 0 && wanted.length > 0) setDone(afterTurn(wanted, done, firstTurn))

  // Others are wanted with each frame of a quick swing. To wait anew each time would never bring a card.
  const drawNext = useEffectEvent(() => flushSync(() => setDone(afterTurn(wanted, done, 1))))
  const isDone = wanted.every((id) => done.has(id))
  // biome-ignore lint/correctness/useExhaustiveDependencies: each card that is done makes way for the next
  useEffect(() => {
    if (isDone) return
    const timer = setTimeout(drawNext)
    return () => clearTimeout(timer)
  }, [isDone, done])
  return done
}
