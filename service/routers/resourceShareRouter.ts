import { resourceShareInputs } from '../../src/contracts/files/resourceInputs.ts'
import { readSharedFile } from '../publishing/files/readSharedFile.ts'
import { readFileLink, shareFile } from '../publishing/files/shareFile.ts'
import { procedure, publicProcedure, router, usesReserve } from '../rpc.ts'

export const resourceShareRouter = router({
  /** The file's current link, or null. */
  detail: procedure
    .input(resourceShareInputs.detail)
    .query(({ ctx, input }) => readFileLink(ctx.database, ctx.userId, input.id)),

  share: procedure
    .use(usesReserve)
    .input(resourceShareInputs.share)
    .mutation(({ ctx, input }) => shareFile(ctx.database, ctx.userId, input)),

  /** Public: anyone with the link can call it. */
  publicDetail: publicProcedure
    .input(resourceShareInputs.publicDetail)
    .mutation(({ ctx, input }) => readSharedFile(ctx, input.shareEncryptedUrl, input.password)),
})
