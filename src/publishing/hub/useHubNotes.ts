import { useInfiniteQuery } from '@tanstack/react-query'
import { pageSizeState } from '../../stores/state/PromisePageState.ts'
import { useApiClient } from '../../transport/api.tsx'
import { fetchSiteNotes } from './fetchSiteNotes.ts'
import { ownSite } from './hubStore.ts'
import { type NoteSource, newSource, takeNewest } from './takeNewest.ts'

/** The public notes of these sites, newest first. */
export function useHubNotes(origins: readonly string[], searchText: string) {
  const api = useApiClient()
  const size = Number(pageSizeState.value)
  const initialPageParam: readonly NoteSource[] = origins.map(newSource)
  return useInfiniteQuery({
    queryKey: ['hub-notes', origins, size, searchText],
    queryFn: ({ pageParam, signal }) =>
      takeNewest(pageParam, size, (origin, page) => {
        const query = { page, size, searchText }
        return origin === ownSite
          ? api.hub.notes.query(query, { signal })
          : fetchSiteNotes(origin, query, signal)
      }),
    initialPageParam,
    getNextPageParam: ({ rest }) => rest,
    retry: false,
    // Notes may have changed in another window.
    refetchOnWindowFocus: isShort,
    refetchOnReconnect: isShort,
  })
}

/** All pages of a long list would load again, one by one, before it goes on. */
const isShort = ({ state: { data } }: { state: { data?: { pages: unknown[] } } }) =>
  (data?.pages.length ?? 0) <= 2
