import { analyticsInputs } from '../../src/contracts/notes/analyticsInputs.ts'
import { localTime } from '../notes/localTime.ts'
import { monthlyStats } from '../notes/monthlyStats.ts'
import { writingInsights } from '../notes/writingInsights.ts'
import { writtenNotes } from '../notes/writtenNotes.ts'
import { procedure, router } from '../rpc.ts'

export const analyticsRouter = router({
  monthly: procedure
    .input(analyticsInputs.monthly)
    .query(({ ctx, input }) => monthlyStats(ctx.database, ctx.userId, input)),

  insights: procedure
    .input(analyticsInputs.insights)
    .query(async ({ ctx, input }) =>
      writingInsights(await writtenNotes(ctx.database, ctx.userId).execute(), Date.now(), localTime(input)),
    ),
})
