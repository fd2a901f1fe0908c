import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../transport/api.tsx'

/** The service counts such calls by the minute. */
const aMinuteLater = 61_000

/** Brings the user's Apps up to date. */
export function useSyncAppUpdates() {
  const { appInstallation } = useApi()
  const client = useQueryClient()
  return useMutation(
    appInstallation.syncUpdates.mutationOptions({
      retry: (failures, error) => failures < 2 && error.data?.code === 'TOO_MANY_REQUESTS',
      retryDelay: aMinuteLater,
      onSuccess: (updated) =>
        updated.length > 0 ? client.invalidateQueries(appInstallation.pathFilter()) : undefined,
    }),
  )
}
