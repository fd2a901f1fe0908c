import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import type { ContributionLayout, ContributionPlace } from '../../contracts/apps/appContribution.ts'
import { useApi } from '../../transport/api.tsx'

type Surface = ContributionPlace['surface']
type Target = ContributionPlace['target']

/** What the user's Apps add to a surface, such as entries of the sidebar. */
export const useAppContributions = (surface: Surface, target: Target = 'web', enabled = true) =>
  useQuery(
    useApi().appContribution.list.queryOptions(
      { target, surface },
      // Apps come and go on other devices too.
      { enabled, refetchOnWindowFocus: 'always' },
    ),
  )

/** The order and visibility that the user has chosen for a surface. */
export const useContributionLayout = (surface: Surface, target: Target = 'web', enabled = true) =>
  useQuery(
    useApi().appContribution.preference.queryOptions(
      { target, surface },
      // A change stores all of it: with an old one, it would undo what another device has done since.
      { enabled, refetchOnWindowFocus: 'always' },
    ),
  )

/** Saves the layout of a surface, and shows it at once wherever it is read. A refusal brings the old one back. */
export function useSetContributionLayout() {
  const { appContribution } = useApi()
  const client = useQueryClient()
  const mutationKey = appContribution.setPreference.mutationKey()
  const { mutate } = useMutation(
    appContribution.setPreference.mutationOptions({
      // The scope runs mutations one after the other, so that the last change wins.
      scope: { id: 'contribution-layout' },
      // The answer to an earlier change would undo a later one on screen.
      onSettled: () =>
        client.isMutating({ mutationKey }) === 1 && client.invalidateQueries(appContribution.pathFilter()),
    }),
  )
  return ({ order, collapsed, ...place }: ContributionPlace & ContributionLayout) => {
    const { queryKey } = appContribution.preference.queryOptions(place)
    void client.cancelQueries({ queryKey })
    // Not in `onMutate`, which runs once the changes before this one have been answered.
    client.setQueryData(queryKey, { order, collapsed })
    mutate({ ...place, order, collapsed })
  }
}
