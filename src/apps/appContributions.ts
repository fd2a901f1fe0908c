import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import type { ContributionPlace } from '../contracts/appContribution.ts'
import { useApi } from '../transport/api.tsx'

type Surface = ContributionPlace['surface']
type Target = ContributionPlace['target']

/** What the user's Apps add to a surface, such as entries of the sidebar. */
export const useAppContributions = (surface: Surface, target: Target = 'web', enabled = true) =>
  useQuery(useApi().appContribution.list.queryOptions({ target, surface }, { enabled }))

/** The order and visibility that the user has chosen for a surface. */
export const useContributionLayout = (surface: Surface, target: Target = 'web', enabled = true) =>
  useQuery(useApi().appContribution.preference.queryOptions({ target, surface }, { enabled }))

export function useSetContributionLayout() {
  const { appContribution } = useApi()
  const client = useQueryClient()
  return useMutation(
    appContribution.setPreference.mutationOptions({
      // The scope runs mutations one after the other, so that the last change wins.
      scope: { id: 'contribution-layout' },
      onSuccess: () => client.invalidateQueries(appContribution.pathFilter()),
    }),
  )
}
