import { useQuery } from '@tanstack/react-query'
import { useApi } from '../../transport/api.tsx'

/** How far the user has come in the guided tour. */
export const useOnboardingState = () =>
  useQuery(useApi().onboarding.state.queryOptions(undefined, { staleTime: 30_000, retry: false }))
