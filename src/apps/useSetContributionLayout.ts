import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../transport/api.tsx'

/** Keeps how the user arranges a surface. */
export function useSetContributionLayout() {
  const { appContribution } = useApi()
  const client = useQueryClient()
  return useMutation(
    appContribution.setPreference.mutationOptions({
      // In turn: of two quick changes the last must stay.
      scope: { id: 'contribution-layout' },
      onSuccess: () => client.invalidateQueries(appContribution.pathFilter()),
    }),
  )
}
