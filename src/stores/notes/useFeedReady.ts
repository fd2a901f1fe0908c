import { type QueryFilters, useIsFetching, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { whenFirstScreenShown } from '../../platform/idleTime.ts'
import { isNoteListPath } from '../frame/noteListPaths.ts'
import { otherTrashOf } from '../frame/trashTab.ts'

/** Milliseconds after which a feed without notes counts as ready. */
const feedTimeout = 5000
const notes: QueryFilters = { queryKey: [['note']] }

/** Whether secondary work may start: earlier, it would delay the first page of the feed. */
export function useFeedReady(delayMs = 0): boolean {
  const hasNotes = useFirstNotes()
  const [isReady, setReady] = useState(false)
  useEffect(() => {
    if (!hasNotes) return
    let isMounted = true
    let timer: ReturnType<typeof setTimeout> | undefined
    void whenFirstScreenShown().then(() => {
      if (isMounted) timer = setTimeout(() => setReady(true), delayMs)
    })
    return () => {
      isMounted = false
      clearTimeout(timer)
    }
  }, [hasNotes, delayMs])
  return hasNotes && isReady
}

/** Whether the first notes have loaded, or the page shows none. */
function useFirstNotes(): boolean {
  const { pathname, search } = useLocation()
  const isFeed = isNoteListPath(pathname) && !otherTrashOf(pathname, search)
  const queries = useQueryClient().getQueryCache()
  const hasNotes = () =>
    queries.findAll({ ...notes, predicate: ({ state }) => state.data !== undefined }).length > 0

  const [isReady, setReady] = useState(() => !isFeed || hasNotes())
  // Once ready, no query matches: loading further pages must not re-render the sidebar and the composer.
  const isFetching = useFetchingCount({ ...notes, predicate: () => !isReady }) > 0
  const [hasFetched, setFetched] = useState(false)
  if (!isReady) {
    if (isFetching && !hasFetched) setFetched(true)
    if (!isFeed || (!isFetching && (hasFetched || hasNotes()))) setReady(true)
  }
  useEffect(() => {
    if (isReady) return
    const timer = setTimeout(() => setReady(true), feedTimeout)
    return () => clearTimeout(timer)
  }, [isReady])
  return isReady
}

/** The number of matching queries that are being fetched. */
export const useFetchingCount = (filters?: QueryFilters): number => useIsFetching(filters)
