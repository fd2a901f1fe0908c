import { keepPreviousData, useInfiniteQuery } from '@tanstack/react-query'
import { useApi } from '../../transport/api.tsx'

interface UnifiedSearchOptions {
  enabled?: boolean
  sources?: ('NOTE' | 'APP_ENTITY')[]
  limit?: number
}

/** Searches notes and what Apps keep. */
export function useUnifiedSearch(
  text: string,
  { enabled = true, sources, limit }: UnifiedSearchOptions = {},
) {
  const query = text.trim()
  return useInfiniteQuery(
    useApi().search.unified.infiniteQueryOptions(
      { query, sources, limit },
      {
        enabled: enabled && query !== '',
        placeholderData: keepPreviousData,
        // Apps change their records without telling this page.
        staleTime: 0,
        getNextPageParam: ({ nextCursor }) => nextCursor,
      },
    ),
  )
}
