import { type UseMutationOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { forgetLoadedApps } from '../apps/contributions/loadedApps.ts'
import { rateLimitRetry } from '../apps/contributions/rateLimitRetry.ts'
import { useApi } from '../transport/api.tsx'
import { errorCode } from '../transport/errorCode.ts'

type Installation = ReturnType<typeof useApi>['appInstallation']

/** A change of the user's Apps. Whatever shows them follows. */
function useInstallationMutation<Answer, Failure, Input>(
  choose: (appInstallation: Installation) => UseMutationOptions<Answer, Failure, Input>,
) {
  const { appInstallation, appContribution } = useApi()
  const queryClient = useQueryClient()
  return useMutation({
    ...choose(appInstallation),
    onSuccess() {
      // An App would go on with the permissions that it had before.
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

/** Its callers say what has failed: one of many updates at once needs no message of its own. */
export const useStageUpgrade = () =>
  useInstallationMutation(({ stageUpgrade }) =>
    stageUpgrade.mutationOptions({ ...rateLimitRetry, meta: { isQuiet: true } }),
  )

export const useConfirmUpgrade = () =>
  useInstallationMutation(({ confirmUpgrade }) => confirmUpgrade.mutationOptions(rateLimitRetry))

/** Milliseconds. */
const secondTry = 2000

export const useUninstallApp = () =>
  useInstallationMutation(({ uninstall }) =>
    uninstall.mutationOptions({
      // The data may be deleted already, and on its way in an answer that was lost. The service repeats it.
      retry: (failures, error) => failures < 3 && errorCode(error) === undefined,
      retryDelay: secondTry,
    }),
  )

export const usePurgeAppData = () =>
  useInstallationMutation(({ purgeData }) =>
    purgeData.mutationOptions({ meta: { failure: 'operation-failed' } }),
  )
