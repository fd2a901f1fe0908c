import { bugReportInputs } from '../../src/contracts/feedback/feedbackInputs.ts'
import { saveBugReport } from '../feedback/bugReports.ts'
import { procedure, router } from '../rpc.ts'

export const bugReportRouter = router({
  create: procedure.input(bugReportInputs.create).mutation(async ({ ctx, input }) => {
    await saveBugReport(ctx.database, ctx.userId, input)
  }),
})
