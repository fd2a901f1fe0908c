import { useMemo } from 'react'
import { matchesSearch } from '../../contracts/searchable.ts'
import { loadedAttachments, useAttachmentList } from '../../resources/data/useAttachmentList.ts'
import type { SearchTab } from './SearchTabs.tsx'
import { mergeResults } from './searchResults.ts'
import { useNoteSearch } from './useNoteSearch.ts'

/** Searches what the tab shows. */
export function useSearchResults(text: string, tab: SearchTab, isByMeaning: boolean) {
  const isActive = text.trim() !== ''
  const type = tab === 'QUENZ' || tab === 'NOTE' ? tab : undefined
  const [findsNotes, findsFiles] = [isActive && tab !== 'resource', isActive && type === undefined]
  const notes = useNoteSearch(text, {
    enabled: findsNotes,
    mode: isByMeaning ? 'ai' : 'lexical',
    type,
    limit: 50,
  })
  const files = useAttachmentList({ enabled: findsFiles, query: text, limit: 50 })

  // The previous notes stay cached as placeholder, but must not appear under the new query.
  const foundNotes = findsNotes && !notes.isPlaceholderData ? notes.data : undefined
  const foundFiles = findsFiles ? files.data : undefined
  const results = useMemo(
    () =>
      mergeResults(
        foundNotes ?? [],
        loadedAttachments(foundFiles).filter(({ name }) => matchesSearch(name, text)),
      ),
    [foundNotes, foundFiles, text],
  )

  const sources = [...(findsNotes ? [notes] : []), ...(findsFiles ? [files] : [])]
  const isLoading = sources.some(({ isFetching }) => isFetching)
  const failed = sources.filter(({ isError, isPaused }) => isError || isPaused)
  return {
    isActive,
    isLoading,
    hasFailed: !isLoading && failed.length > 0,
    results,
    retry() {
      for (const { refetch } of failed) void refetch()
    },
    /** Only files have further pages. */
    loadMore: files.hasNextPage ? () => void files.fetchNextPage({ cancelRefetch: false }) : undefined,
  }
}
