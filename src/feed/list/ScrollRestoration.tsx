import { useLayoutEffect, useRef } from 'react'
import { useLocation, useNavigationType } from 'react-router'
import { listFilter } from '../../stores/notes/listFilter.ts'
import { saveScrollOffset, takeScrollOffset } from './scrollOffsets.ts'

/**
 * Restores the scroll position when people navigate back to a list. It must be rendered before the cards: they then
 * mount where the reader will be.
 */
export function ScrollRestoration() {
  const marker = useRef<HTMLSpanElement>(null)
  const isReturn = useNavigationType() === 'POP'
  const { key, pathname, search } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: each visit has its own key, also to the same list
  useLayoutEffect(() => {
    const area = marker.current?.closest('.scroll-area')
    const filter = listFilter.get()
    // With another filter, it is another list.
    const address = pathname + search + (filter ? JSON.stringify(filter) : '')
    const top = takeScrollOffset(address, isReturn)
    if (top !== undefined) area?.scrollTo({ top, behavior: 'instant' })
    return () => {
      // After a change of the filter, also by a note that it would hide, the list begins at its top.
      if (area && filter === listFilter.get()) saveScrollOffset(area.scrollTop, address)
    }
  }, [key, pathname, search])
  return <span ref={marker} hidden />
}
