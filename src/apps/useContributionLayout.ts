import { useQuery } from '@tanstack/react-query'
import type { ContributionPlace } from '../contracts/appContribution.ts'
import { useApi } from '../transport/api.tsx'

/** How the user has arranged a surface. */
export const useContributionLayout = (
  surface: ContributionPlace['surface'],
  target: ContributionPlace['target'] = 'web',
  enabled = true,
) => useQuery(useApi().appContribution.preference.queryOptions({ target, surface }, { enabled }))
