import { appContributionInputs } from '../../src/contracts/apps/appContributionInputs.ts'
import { listContributions, prepareInvocation, readLayout } from '../apps/contributions.ts'
import { procedure, router } from '../rpc.ts'

export const appContributionRouter = router({
  list: procedure
    .input(appContributionInputs.list)
    .query(({ ctx, input }) => listContributions(ctx.database, ctx.userId, input)),

  /** A mutation, because a cached answer would let an App run on that has been switched off. */
  prepare: procedure
    .input(appContributionInputs.prepare)
    .mutation(({ ctx, input }) => prepareInvocation(ctx.database, ctx.userId, input)),

  preference: procedure
    .input(appContributionInputs.preference)
    .query(({ ctx, input }) => readLayout(ctx.database, ctx.userId, input)),

  setPreference: procedure
    .input(appContributionInputs.setPreference)
    .mutation(async ({ ctx, input: { target, surface, order, collapsed } }) => {
      const layout = { orderJson: JSON.stringify(order), collapsedJson: JSON.stringify(collapsed) }
      await ctx.database
        .insertInto('contributionLayout')
        .values({ ownerId: ctx.userId, target, surface, ...layout })
        .onConflict((conflict) => conflict.columns(['ownerId', 'target', 'surface']).doUpdateSet(layout))
        .execute()
    }),
})
