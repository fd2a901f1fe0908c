import { useMemo } from 'react'
import { matchesSearch } from '../../contracts/searchable.ts'
import { loadedAttachments, useAttachmentList } from '../../resources/data/useAttachmentList.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { useDelayedFlag } from '../../ui/useDelayedFlag.ts'
import type { SearchTab } from './SearchTabs.tsx'
import { mergeResults } from './searchResults.ts'
import { useNoteSearch } from './useNoteSearch.ts'
import { useUnifiedSearch } from './useUnifiedSearch.ts'

/** Searches what the tab shows. */
export function useSearchResults(text: string, tab: SearchTab, isByMeaning: boolean) {
  const isActive = text.trim() !== ''
  const type = tab === 'QUENZ' || tab === 'NOTE' ? tab : undefined
  const isShown = (...tabs: SearchTab[]) => isActive && (tab === 'all' || tabs.includes(tab))
  const [findsNotes, findsFiles, findsRecords] = [
    isShown('QUENZ', 'NOTE'),
    isShown('resource'),
    isShown('app'),
  ]
  const notes = useNoteSearch(text, {
    enabled: findsNotes,
    mode: isByMeaning ? 'ai' : 'lexical',
    type,
    limit: 50,
  })
  const files = useAttachmentList({ enabled: findsFiles, query: text, limit: 50 })
  const records = useUnifiedSearch(text, { enabled: findsRecords, sources: ['APP_ENTITY'], limit: 50 })

  // The previous notes stay cached as placeholder, but must not appear under the new query.
  const foundNotes = findsNotes && !notes.isPlaceholderData ? notes.data : undefined
  const foundFiles = findsFiles ? files.data : undefined
  const foundRecords = findsRecords && !records.isPlaceholderData ? records.data : undefined
  const results = useMemo(
    () =>
      mergeResults(
        text,
        isByMeaning,
        foundNotes?.items ?? [],
        loadedAttachments(foundFiles).filter(({ name }) => matchesSearch(name, text)),
        foundRecords?.pages
          .flatMap(({ items }) => items)
          .filter((document) => document.source === 'APP_ENTITY') ?? [],
      ),
    [foundNotes, foundFiles, foundRecords, text, isByMeaning],
  )

  // Among other results, nobody waits long for Apps, nor hears of their failures.
  const isAskingApps = findsRecords && records.isFetching
  const areAppsSlow = useDelayedFlag(isAskingApps, 2000)
  const sources = [
    ...(findsNotes ? [notes] : []),
    ...(findsFiles ? [files] : []),
    ...(tab === 'app' ? [records] : []),
  ]
  const isLoading = sources.some(({ isFetching }) => isFetching) || (isAskingApps && !areAppsSlow)
  const failed = sources.filter(({ isError }) => isError)
  return {
    isActive,
    isLoading,
    hasFailed: !isLoading && failed.length > 0,
    /** What the service says about a search that it refuses. */
    refusal: failed.find(({ error }) => errorCode(error) === 'BAD_REQUEST')?.error?.message,
    results,
    /** More notes match than are shown: they have no further pages. */
    hasMoreNotes: foundNotes?.nextCursor !== undefined,
    retry() {
      for (const { refetch } of failed) void refetch()
    },
    loadMore() {
      // The message about a failure changes the list's height, which would ask again without an end.
      for (const { hasNextPage, isFetchNextPageError, fetchNextPage } of [
        ...(findsFiles ? [files] : []),
        ...(findsRecords ? [records] : []),
      ])
        if (hasNextPage && !isFetchNextPageError) void fetchNextPage({ cancelRefetch: false })
    },
  }
}
