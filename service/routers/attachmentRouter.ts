import { attachmentInputs } from '../../src/contracts/files/resourceInputs.ts'
import {
  duplicateAttachments,
  moveAttachments,
  purgeAttachments,
  renameAttachment,
  restoreAttachments,
  trashAttachments,
} from '../files/changeAttachments.ts'
import { emptyFileTrash } from '../files/emptyFileTrash.ts'
import { listAttachments, listUploads } from '../files/readAttachments.ts'
import { procedure, router, usesReserve } from '../rpc.ts'

export const attachmentRouter = router({
  list: procedure
    .input(attachmentInputs.list)
    .query(({ ctx, input }) => listAttachments(ctx.database, ctx.userId, input)),

  uploads: procedure
    .input(attachmentInputs.uploads)
    .query(({ ctx, input }) => listUploads(ctx.database, ctx.userId, input.folderId)),

  rename: procedure
    .input(attachmentInputs.rename)
    .mutation(({ ctx, input }) => renameAttachment(ctx, input.id, input.name)),

  duplicate: procedure
    .input(attachmentInputs.duplicate)
    .mutation(async ({ ctx, input }) => ({ items: await duplicateAttachments(ctx, input.ids) })),

  move: procedure
    .input(attachmentInputs.move)
    .mutation(({ ctx, input }) => moveAttachments(ctx, input.ids, input.folderId)),

  delete: procedure
    .use(usesReserve)
    .input(attachmentInputs.delete)
    .mutation(({ ctx, input }) => trashAttachments(ctx, [input.id], input.alsoDeleteNotes)),

  deleteMany: procedure
    .use(usesReserve)
    .input(attachmentInputs.deleteMany)
    .mutation(({ ctx, input }) => trashAttachments(ctx, input.ids, input.alsoDeleteNotes)),

  restore: procedure
    .input(attachmentInputs.restore)
    .mutation(({ ctx, input }) => restoreAttachments(ctx, input.ids, input.isUndo)),

  purge: procedure
    .use(usesReserve)
    .input(attachmentInputs.purge)
    .mutation(({ ctx, input }) => purgeAttachments(ctx, input.ids)),

  emptyTrash: procedure.use(usesReserve).mutation(({ ctx }) => emptyFileTrash(ctx)),
})
