import { type QueryFilters, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { firstScreen } from '../../platform/firstScreen.ts'
import { isNoteListPath } from '../frame/noteListPaths.ts'
import { useFetchingCount } from './useFetchingCount.ts'

const longestWait = 5000
const notes: QueryFilters = { queryKey: [['note']] }

/** True as soon as the first notes have arrived, or none are awaited. */
function useFirstNotes(): boolean {
  const isAwaited = isNoteListPath(useLocation().pathname)
  const queries = useQueryClient().getQueryCache()
  const hasNotes = () =>
    queries.findAll({ ...notes, predicate: ({ state }) => state.status === 'success' }).length > 0

  const [isReady, setReady] = useState(() => !isAwaited || hasNotes())
  // Later pages come while people scroll: the sidebar and the composer must not be drawn again for each of them.
  const isFetching = useFetchingCount({ ...notes, predicate: () => !isReady }) > 0
  const [hasFetched, setFetched] = useState(false)
  if (!isReady) {
    if (isFetching && !hasFetched) setFetched(true)
    if (!isAwaited || (!isFetching && (hasFetched || hasNotes()))) setReady(true)
  }
  useEffect(() => {
    if (isReady) return
    const timer = setTimeout(() => setReady(true), longestWait)
    return () => clearTimeout(timer)
  }, [isReady])
  return isReady
}

/** Tells when secondary work may start: it would hold up the feed's first page. */
export function useFeedReady(delayMs = 0): boolean {
  const hasNotes = useFirstNotes()
  const [isRested, setRested] = useState(false)
  useEffect(() => {
    if (!hasNotes) return
    let isWanted = true
    let timer: ReturnType<typeof setTimeout> | undefined
    void firstScreen().then(() => {
      if (isWanted) timer = setTimeout(() => setRested(true), delayMs)
    })
    return () => {
      isWanted = false
      clearTimeout(timer)
    }
  }, [hasNotes, delayMs])
  return hasNotes && isRested
}
