import { appInstallationInputs } from '../../src/contracts/apps/appContributionInputs.ts'
import { logRuntimeFailure } from '../apps/logRuntimeFailure.ts'
import { procedure, router } from '../rpc.ts'

/** An available update of an installed App. */
interface PendingUpdate {
  installationId: string
  releaseId: string
}

export const appInstallationRouter = router({
  /** Checks for App updates. Nobody offers any yet. */
  syncUpdates: procedure.mutation((): PendingUpdate[] => []),

  reportRuntimeFailure: procedure
    .input(appInstallationInputs.reportRuntimeFailure)
    .mutation(({ ctx, input }) => logRuntimeFailure(ctx.database, ctx.userId, input)),
})
