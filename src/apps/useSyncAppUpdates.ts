import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../transport/api.tsx'

/** Milliseconds. The service limits these calls per minute. */
const retryDelay = 61_000

export function useSyncAppUpdates() {
  const { appInstallation } = useApi()
  const client = useQueryClient()
  return useMutation(
    appInstallation.syncUpdates.mutationOptions({
      retry: (failures, error) => failures < 2 && error.data?.code === 'TOO_MANY_REQUESTS',
      retryDelay,
      onSuccess: (updated) =>
        updated.length > 0 ? client.invalidateQueries(appInstallation.pathFilter()) : undefined,
    }),
  )
}
