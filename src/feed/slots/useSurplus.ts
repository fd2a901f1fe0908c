import { useEffect, useEffectEvent, useState } from 'react'

/** Pixels: a few cards. */
const step = 600

/**
 * How many pixels further than usual cards stay on the page. A short list keeps all of them. Once it has grown long it
 * lets go of a few with each frame: to take a hundred away at once would stop the scrolling.
 */
export function useSurplus(isVirtual: boolean, listHeight: number): number {
  const [surplus, setSurplus] = useState(0)
  if (!isVirtual && surplus !== Number.POSITIVE_INFINITY) setSurplus(Number.POSITIVE_INFINITY)

  const shrink = useEffectEvent(() => setSurplus(Math.max(0, Math.min(surplus, listHeight) - step)))
  useEffect(() => {
    if (!isVirtual || surplus === 0) return
    const frame = requestAnimationFrame(() => shrink())
    return () => cancelAnimationFrame(frame)
  }, [isVirtual, surplus])
  return surplus
}
