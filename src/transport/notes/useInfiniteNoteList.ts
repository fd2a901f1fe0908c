import { useInfiniteQuery, useQueryClient } from '@tanstack/react-query'
import { useApi, useApiClient } from '../api.tsx'
import { pageUser } from '../deviceOwner.ts'
import { HOME_FEED_CACHE_MAX_AGE } from '../homeFeedSnapshot.ts'
import { optimisticChanges } from '../optimistic.ts'
import { takeEarlyNotes } from './earlyNotes.ts'
import { type NoteListQuery, withListDefaults } from './noteListQuery.ts'
import { isNotePages, pagesToReload, reloadedList } from './reloadedList.ts'

/** A list of notes that grows page by page. Once it is long, only its first pages load again. */
export function useInfiniteNoteList(query: Omit<NoteListQuery, 'cursor'> = {}) {
  const api = useApi()
  const service = useApiClient()
  const client = useQueryClient()
  const input = withListDefaults(query)
  const queryKey = api.note.list.infiniteQueryKey(input)
  const options = api.note.list.infiniteQueryOptions(input, {
    getNextPageParam: ({ nextCursor }) => nextCursor,
    staleTime: 0,
    refetchOnWindowFocus: true,
    // The lists that a return visit begins with must still be there when the feed mounts.
    gcTime: HOME_FEED_CACHE_MAX_AGE,
    structuralSharing(shown, now) {
      // A change that the service may still refuse must not stay in what is kept.
      const before = optimisticChanges(client).answerOf(queryKey) ?? shown
      return isNotePages(before) && isNotePages(now) ? reloadedList(before, now, input) : now
    },
  })
  const reload = { pages: pagesToReload(client.getQueryData(queryKey)) }
  return useInfiniteQuery({
    ...options,
    ...reload,
    async queryFn({ pageParam: cursor }) {
      const early = cursor ? undefined : await takeEarlyNotes(pageUser.get(), input)
      return early ?? service.note.list.query({ ...input, cursor: cursor ?? undefined })
    },
  })
}
