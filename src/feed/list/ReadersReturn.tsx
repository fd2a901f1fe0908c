import { useLayoutEffect, useRef } from 'react'
import { useLocation, useNavigationType } from 'react-router'
import { rememberPlace, takePlace } from './readingPlace.ts'

/**
 * Brings people who go back to a list to where they left it. It stands before the cards: those that are drawn first are
 * then the ones that the reader will see.
 */
export function ReadersReturn() {
  const place = useRef<HTMLSpanElement>(null)
  const isReturn = useNavigationType() === 'POP'
  const { key, pathname, search } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: each visit has a key of its own, also to the same list
  useLayoutEffect(() => {
    const area = place.current?.closest('.scroll-area')
    const address = pathname + search
    const top = takePlace(address, isReturn)
    if (top !== undefined) area?.scrollTo({ top, behavior: 'instant' })
    return () => {
      if (area) rememberPlace(area.scrollTop, address)
    }
  }, [key, pathname, search])
  return <span ref={place} hidden />
}
