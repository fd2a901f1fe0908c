import { resourceShareInputs } from '../../src/contracts/files/resourceInputs.ts'
import { readSharedFile } from '../publishing/files/readSharedFile.ts'
import { readFileLink, shareFile } from '../publishing/files/shareFile.ts'
import { procedure, publicProcedure, router } from '../rpc.ts'

export const resourceShareRouter = router({
  /** The present link of a file, or null. */
  detail: procedure
    .input(resourceShareInputs.detail)
    .query(({ ctx, input }) => readFileLink(ctx.database, ctx.userId, input.id)),

  share: procedure
    .input(resourceShareInputs.share)
    .mutation(({ ctx, input }) => shareFile(ctx.database, ctx.userId, input)),

  /** For everybody with the link. */
  publicDetail: publicProcedure
    .input(resourceShareInputs.publicDetail)
    .mutation(({ ctx, input }) => readSharedFile(ctx, input.shareEncryptedUrl, input.password)),
})
