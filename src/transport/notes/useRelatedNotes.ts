import { useQuery } from '@tanstack/react-query'
import { useApi } from '../api.tsx'

interface RelatedNotesOptions {
  enabled?: boolean
  limit?: number
}

/** Notes that say something similar to a text. */
export function useRelatedNotes(text: string, { enabled = true, limit = 7 }: RelatedNotesOptions = {}) {
  const query = text.trim()
  return useQuery(
    useApi().search.related.queryOptions(
      { query, mode: 'ai', limit },
      // The notes that were found may have been edited or deleted since.
      { enabled: enabled && query !== '', staleTime: 0 },
    ),
  )
}
