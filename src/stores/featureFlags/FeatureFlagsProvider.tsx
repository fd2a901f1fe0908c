import { useQuery } from '@tanstack/react-query'
import { createContext, type ReactNode, use } from 'react'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { useSession } from '../../transport/session/auth.ts'
import { defaultFeatureFlags, type FeatureFlags, normalizeFeatureFlags } from './featureFlags.ts'

const Flags = createContext<FeatureFlags>(defaultFeatureFlags)

/** Fetched once a visit, though later if there was no connection: a feature must not appear or disappear while somebody uses it. */
function useResolvedFeatureFlags() {
  const { data } = useSession()
  const { featureFlags } = useApi()
  const client = useApiClient()
  return useQuery({
    queryKey: [...featureFlags.resolved.queryKey(), data?.user.id],
    queryFn: () => client.featureFlags.resolved.query(),
    select: ({ values }) => normalizeFeatureFlags(values),
    staleTime: Infinity,
    retry: false,
  })
}

export function FeatureFlagsProvider({ children }: { children: ReactNode }) {
  const { data = defaultFeatureFlags } = useResolvedFeatureFlags()
  return <Flags value={data}>{children}</Flags>
}

export const useFeatureFlags = () => use(Flags)
