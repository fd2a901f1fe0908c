import { useQuery } from '@tanstack/react-query'
import type { ContributionPlace } from '../contracts/appContribution.ts'
import { useApi } from '../transport/api.tsx'

/** What the user's Apps add to a surface. */
export const useAppContributions = (
  surface: ContributionPlace['surface'],
  target: ContributionPlace['target'] = 'web',
  enabled = true,
) => useQuery(useApi().appContribution.list.queryOptions({ target, surface }, { enabled }))
