import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../transport/api.tsx'
import { errorCode } from '../transport/errorCode.ts'

/** Milliseconds. The service limits these calls per minute. */
const retryDelay = 61_000

/** Runs in the background, so its failures are not reported. */
export function useSyncAppUpdates() {
  const { appInstallation } = useApi()
  const client = useQueryClient()
  return useMutation(
    appInstallation.syncUpdates.mutationOptions({
      retry: (failures, error) => failures < 2 && errorCode(error) === 'TOO_MANY_REQUESTS',
      retryDelay,
      meta: { isQuiet: true },
      onSuccess: (updated) =>
        updated.length > 0 ? client.invalidateQueries(appInstallation.pathFilter()) : undefined,
    }),
  )
}
