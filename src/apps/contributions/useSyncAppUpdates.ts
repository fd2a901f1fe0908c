import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useApi } from '../../transport/api.tsx'
import { rateLimitRetry } from './rateLimitRetry.ts'

/** Runs in the background, so its failures are not reported. */
export function useSyncAppUpdates() {
  const { appInstallation } = useApi()
  const client = useQueryClient()
  return useMutation(
    appInstallation.syncUpdates.mutationOptions({
      ...rateLimitRetry,
      meta: { isQuiet: true },
      onSuccess: (updated) =>
        updated.length > 0 ? client.invalidateQueries(appInstallation.pathFilter()) : undefined,
    }),
  )
}
