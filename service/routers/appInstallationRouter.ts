import { appInstallationInputs } from '../../src/contracts/apps/appContributionInputs.ts'
import { listTrashedRecords, restoreAppRecord } from '../apps/appRecords.ts'
import { installApp, setAppEnabled, summarizeInstallations } from '../apps/installations.ts'
import { logRuntimeFailure } from '../apps/logRuntimeFailure.ts'
import { requireInstallable } from '../apps/marketplace/listings.ts'
import { measureUsage } from '../apps/measureUsage.ts'
import { purgeAppData, uninstallApp } from '../apps/removeApp.ts'
import { confirmUpgrade, pendingUpdates, stageUpgrade } from '../apps/upgrades.ts'
import { withDiskReserve } from '../database/diskReserve.ts'
import { procedure, router, usesReserve } from '../rpc.ts'

export const appInstallationRouter = router({
  summaries: procedure
    .input(appInstallationInputs.summaries)
    .query(({ ctx, input }) => summarizeInstallations(ctx.database, ctx.userId, input.appIds)),

  usage: procedure
    .input(appInstallationInputs.usage)
    .query(({ ctx, input }) => measureUsage(ctx.database, ctx.userId, input.installationId)),

  install: procedure.input(appInstallationInputs.install).mutation(async ({ ctx, input }) => {
    await requireInstallable(ctx.database, ctx.userId, input.releaseId)
    return installApp(ctx.database, ctx.userId, input)
  }),

  setEnabled: procedure
    .input(appInstallationInputs.setEnabled)
    .mutation(({ ctx, input }) =>
      setAppEnabled(ctx.database, ctx.userId, input.installationId, input.enabled),
    ),

  /** Lists the updates that the user's Apps can get. */
  syncUpdates: procedure.mutation(({ ctx }) => pendingUpdates(ctx.database, ctx.userId)),

  stageUpgrade: procedure
    .input(appInstallationInputs.stageUpgrade)
    .mutation(({ ctx, input }) => stageUpgrade(ctx.database, ctx.userId, input)),

  confirmUpgrade: procedure
    .input(appInstallationInputs.confirmUpgrade)
    .mutation(({ ctx, input }) => confirmUpgrade(ctx.database, ctx.userId, input)),

  uninstall: procedure.input(appInstallationInputs.uninstall).mutation(({ ctx, input }) => {
    const uninstall = () => uninstallApp(ctx.database, ctx.userId, input)
    // An export is stored first, and would use up the disk's reserve.
    return input.mode === 'export-delete' ? uninstall() : withDiskReserve(uninstall)
  }),

  purgeData: procedure
    .use(usesReserve)
    .input(appInstallationInputs.purgeData)
    .mutation(({ ctx, input }) => purgeAppData(ctx.database, ctx.userId, input.installationId)),

  trash: procedure
    .input(appInstallationInputs.trash)
    .query(({ ctx, input }) => listTrashedRecords(ctx.database, ctx.userId, input)),

  restoreEntity: procedure
    .input(appInstallationInputs.restoreEntity)
    .mutation(({ ctx, input }) => restoreAppRecord(ctx.database, ctx.userId, input)),

  reportRuntimeFailure: procedure
    .input(appInstallationInputs.reportRuntimeFailure)
    .mutation(({ ctx, input }) => logRuntimeFailure(ctx.database, ctx.userId, input)),
})
