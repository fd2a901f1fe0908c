import { type UseMutationOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { forgetLoadedApps } from '../apps/contributions/loadedApps.ts'
import { rateLimitRetry } from '../apps/contributions/rateLimitRetry.ts'
import { useApi } from '../transport/api.tsx'
import { errorCode } from '../transport/errorCode.ts'

type Installation = ReturnType<typeof useApi>['appInstallation']

/** A mutation of the user's Apps. Invalidates the queries that depend on them. */
function useInstallationMutation<Answer, Failure, Input>(
  choose: (appInstallation: Installation) => UseMutationOptions<Answer, Failure, Input>,
) {
  const { appInstallation, appContribution } = useApi()
  const queryClient = useQueryClient()
  return useMutation({
    ...choose(appInstallation),
    onSuccess() {
      // Otherwise loaded Apps would keep their old permissions.
      forgetLoadedApps()
      void queryClient.invalidateQueries(appInstallation.pathFilter())
      void queryClient.invalidateQueries(appContribution.pathFilter())
    },
  })
}

export const useInstallApp = () => useInstallationMutation(({ install }) => install.mutationOptions())

export const useSetAppEnabled = () =>
  useInstallationMutation(({ setEnabled }) =>
    setEnabled.mutationOptions({ meta: { failure: 'operation-failed' } }),
  )

/** Shows no error message: callers report failures, for example once for many updates. */
export const useStageUpgrade = () =>
  useInstallationMutation(({ stageUpgrade }) =>
    stageUpgrade.mutationOptions({ ...rateLimitRetry, meta: { isQuiet: true } }),
  )

export const useConfirmUpgrade = () =>
  useInstallationMutation(({ confirmUpgrade }) => confirmUpgrade.mutationOptions(rateLimitRetry))

/** Milliseconds. */
const secondTry = 2000

export const useUninstallApp = (meta?: { isQuiet: true }) =>
  useInstallationMutation(({ uninstall }) =>
    uninstall.mutationOptions({
      meta,
      // The response with the exported data may have been lost. The service repeats it.
      retry: (failures, error) => failures < 3 && errorCode(error) === undefined,
      retryDelay: secondTry,
    }),
  )

export const usePurgeAppData = () =>
  useInstallationMutation(({ purgeData }) =>
    purgeData.mutationOptions({ meta: { failure: 'operation-failed' } }),
  )
