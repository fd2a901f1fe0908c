import { useQueryClient } from '@tanstack/react-query'
import type { SearchProviderOverview } from '../../../contracts/ai/webSearch.ts'
import { useApi } from '../../../transport/api.tsx'

/** Every change of the search providers answers all of them. */
export function useSearchOverviewChange() {
  const { searchProvider } = useApi()
  const queries = useQueryClient()
  return (overview: SearchProviderOverview) =>
    queries.setQueryData(searchProvider.overview.queryKey(), overview)
}
