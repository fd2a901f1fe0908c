import { reviewInputs } from '../../src/contracts/notes/reviewInputs.ts'
import { markReviewed, readDailyReview, readRandomReview } from '../notes/noteReviews.ts'
import { procedure, router } from '../rpc.ts'

export const reviewRouter = router({
  daily: procedure
    .input(reviewInputs.daily)
    .query(({ ctx, input }) => readDailyReview(ctx.database, ctx.userId, input)),

  random: procedure
    .input(reviewInputs.random)
    .query(({ ctx, input }) => readRandomReview(ctx.database, ctx.userId, input)),

  markReviewed: procedure
    .input(reviewInputs.markReviewed)
    .mutation(({ ctx, input }) => markReviewed(ctx.database, ctx.userId, input.id)),
})
