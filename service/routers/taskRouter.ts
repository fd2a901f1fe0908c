import { taskInputs } from '../../src/contracts/administration/taskInputs.ts'
import { listTasks, switchArchiving } from '../administration/archiveTask.ts'
import { adminProcedure, router } from '../rpc.ts'

/** What the service does by itself for the whole installation. */
export const taskRouter = router({
  list: adminProcedure.query(({ ctx }) => listTasks(ctx.database)),
  upsertTask: adminProcedure
    .input(taskInputs.upsertTask)
    .mutation(({ ctx, input }) => switchArchiving(ctx.database, input.type === 'start')),
})
