import { useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'

/** Milliseconds of each frame in which cards may be drawn. The rest belongs to the scrolling. */
const turnLength = 10
/** What the first screen shows is drawn at once. */
const firstTurn = 8
const mostInTurn = 4

/** Runs something once the next frame is on screen. Answers the function that calls it off. */
function afterFrame(run: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(run)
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
 * Lets a few of the wanted cards be drawn in each frame, the first ones first. All at once would hold up the
 * scrolling, and who scrolls on without a pause must see cards too.
 */
export function useTurns(wanted: readonly string[]): ReadonlySet<string> {
  const [done, setDone] = useState<ReadonlySet<string>>(new Set())
  const count = useRef(2)
  if (done.size === 0 && wanted.length > 0) setDone(afterTurn(wanted, done, firstTurn))

  useEffect(() => {
    if (wanted.every((id) => done.has(id))) return
    return afterFrame(() => {
      const begin = performance.now()
      flushSync(() => setDone(afterTurn(wanted, done, count.current)))
      const time = Math.max(performance.now() - begin, 1)
      const fitting = Math.floor((count.current * turnLength) / time)
      count.current = Math.min(Math.max(fitting, 1), mostInTurn)
    })
  }, [wanted, done])
  return done
}
