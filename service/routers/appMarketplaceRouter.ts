import { appMarketplaceInputs } from '../../src/contracts/apps/marketplace/marketplaceInputs.ts'
import { createComment, listComments, updateComment } from '../apps/marketplace/comments.ts'
import { listApps, readAppDetail } from '../apps/marketplace/listings.ts'
import { procedure, router } from '../rpc.ts'

export const appMarketplaceRouter = router({
  list: procedure
    .input(appMarketplaceInputs.list)
    .query(({ ctx, input }) => listApps(ctx.database, ctx.userId, input)),
  detail: procedure
    .input(appMarketplaceInputs.detail)
    .query(({ ctx, input }) => readAppDetail(ctx.database, ctx.userId, input)),
  comments: router({
    list: procedure
      .input(appMarketplaceInputs.listComments)
      .query(({ ctx, input }) => listComments(ctx.database, input)),
    create: procedure
      .input(appMarketplaceInputs.createComment)
      .mutation(({ ctx, input }) => createComment(ctx.database, ctx.userId, input)),
    update: procedure
      .input(appMarketplaceInputs.updateComment)
      .mutation(({ ctx, input }) => updateComment(ctx.database, ctx.userId, input)),
  }),
})
