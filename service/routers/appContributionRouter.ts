import type { ContributionLayout } from '../../src/contracts/apps/appContribution.ts'
import { appContributionInputs } from '../../src/contracts/apps/appContributionInputs.ts'
import { listContributions, prepareInvocation } from '../apps/contributions.ts'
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
    .query(async ({ ctx, input }): Promise<ContributionLayout> => {
      const layout = await ctx.database
        .selectFrom('contributionLayout')
        .select(['orderJson', 'collapsedJson'])
        .where('ownerId', '=', ctx.userId)
        .where('target', '=', input.target)
        .where('surface', '=', input.surface)
        .executeTakeFirst()
      if (!layout) return { order: [], collapsed: [] }
      return { order: JSON.parse(layout.orderJson), collapsed: JSON.parse(layout.collapsedJson) }
    }),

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
