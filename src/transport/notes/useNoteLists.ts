import { useInfiniteQuery, useQuery, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import type { NoteListPage } from '../../contracts/notes/note.ts'
import { useApi, useApiClient } from '../api.tsx'
import { isOnlyLoadedOnce, pagesToReload } from '../longLists.ts'
import { optimisticChanges } from '../optimistic.ts'
import { pageUser } from '../session/deviceOwner.ts'
import { HOME_FEED_CACHE_MAX_AGE } from './homeFeedSnapshot.ts'
import { type NoteListQuery, withListDefaults } from './noteListQuery.ts'
import { isNotePages, mergeNotePages } from './noteListReload.ts'
import { takePrefetchedNotes } from './notePrefetch.ts'

/**
 * Milliseconds between two questions whether others have changed a note, while it is in view. Without them, two people who shop
 * by the same list would both fetch what only one has ticked. Each costs a phone some 20 KB.
 */
export const othersInterval = 30_000

/** As many notes as the service gives at once. */
const largestPage = 100

/**
 * An infinite list of notes. Once it is long, only its first pages are refetched. For somebody who waits for all of it, it loads
 * by the largest pages.
 */
export function useInfiniteNoteList(query: Omit<NoteListQuery, 'cursor'> = {}, loadsAll = false) {
  const api = useApi()
  const service = useApiClient()
  const client = useQueryClient()
  const input = withListDefaults(query)
  const queryKey = api.note.list.infiniteQueryKey(input)
  const options = api.note.list.infiniteQueryOptions(input, {
    getNextPageParam: ({ nextCursor }) => nextCursor,
    staleTime: 0,
    refetchOnWindowFocus: true,
    refetchInterval: othersInterval,
    // Lists restored from the device must still be cached when the feed mounts.
    gcTime: HOME_FEED_CACHE_MAX_AGE,
    structuralSharing(shown, now) {
      // Merge with the service's data: a pending change may still be refused.
      const before = optimisticChanges(client).serverData(queryKey) ?? shown
      return isNotePages(before) && isNotePages(now) ? mergeNotePages(before, now, input) : now
    },
  })
  const reload = { pages: pagesToReload(client.getQueryData(queryKey)) }
  return useInfiniteQuery({
    ...options,
    ...reload,
    async queryFn({ pageParam: cursor }) {
      if (!cursor) return (await takePrefetchedNotes(pageUser.get(), input)) ?? service.note.list.query(input)
      const isLarge = loadsAll && isOnlyLoadedOnce(client.getQueryData(queryKey), cursor)
      return service.note.list.query({ ...input, cursor, ...(isLarge && { limit: largestPage }) })
    },
  })
}

/** The first page of a list. */
export const useNoteList = (query: NoteListQuery = {}) =>
  useQuery(useApi().note.list.queryOptions(withListDefaults(query), { select: itemsOf }))

const itemsOf = ({ items }: NoteListPage) => items

/** Returns a function that fetches a page of notes, or resolves to the cached one while it is fresh. */
export function useFetchNoteList(query: NoteListQuery = {}) {
  const api = useApi()
  const client = useQueryClient()
  // biome-ignore lint/correctness/useExhaustiveDependencies: callers pass a new query object with each render; an effect that depends on this function would never stop
  return useCallback(
    () => client.query(api.note.list.queryOptions(withListDefaults(query))),
    [api, client, JSON.stringify(query)],
  )
}
