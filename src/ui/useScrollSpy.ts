import { useCallback, useEffect, useRef, useState } from 'react'

const userInput = ['wheel', 'touchmove', 'pointerdown', 'keydown']

/**
 * The active entry of an outline or timeline navigator, which follows the scroll position. A clicked entry stays active
 * until the user scrolls again: the last ones can't scroll to the top, and others pass by on the way.
 */
export function useScrollSpy<Entry>(initial: Entry) {
  const [active, setActive] = useState(initial)
  const isClicked = useRef(false)

  useEffect(() => {
    const controller = new AbortController()
    const release = () => {
      isClicked.current = false
    }
    for (const type of userInput) {
      document.addEventListener(type, release, { capture: true, passive: true, signal: controller.signal })
    }
    return () => controller.abort()
  }, [])

  const click = useCallback((entry: Entry) => {
    isClicked.current = true
    setActive(entry)
  }, [])
  const follow = useCallback((findEntry: () => Entry) => {
    if (!isClicked.current) setActive(findEntry())
  }, [])
  return { active, click, follow }
}
