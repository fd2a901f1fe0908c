import { importInputs, importLimits } from '../../src/contracts/transfer/importInputs.ts'
import { waitingDays } from '../imports/ImportRunner.ts'
import {
  cancelImport,
  confirmImport,
  deleteImportedData,
  recheckImport,
  restoreImportedData,
  retryImport,
  retryScan,
} from '../imports/importActions.ts'
import { listJobs, readJob } from '../imports/importJobs.ts'
import { completeUpload, createUpload, signParts, uploadedParts } from '../imports/importUploads.ts'
import { procedure, router, usesReserve } from '../rpc.ts'

export const importRouter = router({
  limits: procedure.output(importLimits).query(({ ctx }) => ({
    importMaxArchiveBytes: String(ctx.imports.maxArchiveBytes),
    importMaxExpandedBytes: String(ctx.imports.maxExpandedBytes),
    importUndoDays: 365,
    importBlockedRetentionDays: waitingDays,
  })),
  list: procedure.query(({ ctx }) => listJobs(ctx.database, ctx.userId)),
  detail: procedure
    .input(importInputs.detail)
    .query(({ ctx, input }) => readJob(ctx.database, ctx.userId, input.jobId)),

  createUpload: procedure
    .input(importInputs.createUpload)
    .mutation(({ ctx, input }) => createUpload(ctx, input)),
  uploadedParts: procedure
    .input(importInputs.uploadedParts)
    .query(({ ctx, input }) => uploadedParts(ctx.database, ctx.userId, input.jobId)),
  signParts: procedure
    .input(importInputs.signParts)
    .mutation(({ ctx, input }) => signParts(ctx.database, ctx.userId, input)),
  completeUpload: procedure
    .input(importInputs.completeUpload)
    .mutation(({ ctx, input }) => completeUpload(ctx.database, ctx.imports, ctx.userId, input)),

  confirm: procedure.input(importInputs.confirm).mutation(({ ctx, input }) => confirmImport(ctx, input)),
  retry: procedure.input(importInputs.retry).mutation(({ ctx, input }) => retryImport(ctx, input.jobId)),
  recheck: procedure
    .input(importInputs.recheck)
    .mutation(({ ctx, input }) => recheckImport(ctx, input.jobId)),
  retryScan: procedure
    .input(importInputs.retryScan)
    .mutation(({ ctx, input }) => retryScan(ctx, input.jobId)),
  cancel: procedure
    .use(usesReserve)
    .input(importInputs.cancel)
    .mutation(({ ctx, input }) => cancelImport(ctx, input.jobId)),
  deleteImportedData: procedure
    .use(usesReserve)
    .input(importInputs.deleteImportedData)
    .mutation(({ ctx, input }) => deleteImportedData(ctx, input.jobId)),
  restoreImportedData: procedure
    .input(importInputs.restoreImportedData)
    .mutation(({ ctx, input }) => restoreImportedData(ctx, input.jobId)),
})
