import { useInfiniteQuery } from '@tanstack/react-query'
import { useApi } from '../api.tsx'
import { HOME_FEED_CACHE_MAX_AGE } from '../homeFeedSnapshot.ts'
import { type NoteListQuery, withListDefaults } from './noteListQuery.ts'

/** A list of notes that grows page by page. */
export const useInfiniteNoteList = (query: Omit<NoteListQuery, 'cursor'> = {}) =>
  useInfiniteQuery(
    useApi().note.list.infiniteQueryOptions(withListDefaults(query), {
      getNextPageParam: ({ nextCursor }) => nextCursor,
      staleTime: 0,
      refetchOnWindowFocus: true,
      // The lists that a return visit begins with must still be there when the feed mounts.
      gcTime: HOME_FEED_CACHE_MAX_AGE,
    }),
  )
