import { useCallback, useEffect, useRef, useState } from 'react'
import { headingBeingRead } from './headingElements.ts'

const ownMoves = ['wheel', 'touchmove', 'pointerdown', 'keydown']

/**
 * The number of the heading under which people read. One that they chose stays it until they move on by themselves: those
 * at the end of a text cannot come to the top.
 */
export function useActiveHeading() {
  const [active, setActive] = useState(0)
  const isChosen = useRef(false)

  useEffect(() => {
    const ending = new AbortController()
    // In this phase events come that do not bubble: the text may be replaced by another that scrolls.
    const options = { capture: true, passive: true, signal: ending.signal }
    const follow = () => {
      if (!isChosen.current) setActive(headingBeingRead())
    }
    const release = () => {
      isChosen.current = false
    }
    follow()
    document.addEventListener('scroll', follow, options)
    for (const move of ownMoves) document.addEventListener(move, release, options)
    return () => ending.abort()
  }, [])

  const choose = useCallback((index: number) => {
    isChosen.current = true
    setActive(index)
  }, [])
  return [active, choose] as const
}
