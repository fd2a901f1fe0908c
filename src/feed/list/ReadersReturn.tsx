import { useLayoutEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { takePlace } from './readingPlace.ts'

/**
 * Scrolls a list to where its reader opened one of its notes. It stands before the cards: those that are drawn first
 * are then the ones that the reader will see.
 */
export function ReadersReturn() {
  const place = useRef<HTMLSpanElement>(null)
  const { key, pathname, search } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: each visit has a key of its own, also to the same list
  useLayoutEffect(() => {
    const top = takePlace(pathname + search)
    if (top !== undefined) place.current?.closest('.scroll-area')?.scrollTo({ top, behavior: 'instant' })
  }, [key, pathname, search])
  return <span ref={place} hidden />
}
