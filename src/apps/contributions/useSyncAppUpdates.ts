import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../../transport/api.tsx'
import { rateLimitRetry } from './rateLimitRetry.ts'

/** Checks for updates of Apps. Failures are not reported, as it also runs in the background. */
export function useSyncAppUpdates() {
  const { appInstallation } = useApi()
  const client = useQueryClient()
  return useMutation(
    appInstallation.syncUpdates.mutationOptions({
      ...rateLimitRetry,
      meta: { isQuiet: true },
      // Also if there are none: the marketplace may still offer those that another device has made.
      onSuccess: () => client.invalidateQueries(appInstallation.pathFilter()),
    }),
  )
}
