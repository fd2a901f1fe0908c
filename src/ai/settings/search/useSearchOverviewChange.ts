import { useQueryClient } from '@tanstack/react-query'
import type { SearchProviderOverview } from '../../../contracts/ai/webSearch.ts'
import { useApi } from '../../../transport/api.tsx'

/** Updates the cached list of search providers, which every change returns. */
export function useSearchOverviewChange() {
  const { searchProvider } = useApi()
  const queries = useQueryClient()
  return (overview: SearchProviderOverview) =>
    queries.setQueryData(searchProvider.overview.queryKey(), overview)
}
