import { aiKeyInputs } from '../../src/contracts/ai/aiInputs.ts'
import {
  deleteConnection,
  readOverview,
  setBinding,
  updateConnection,
  upsertConnection,
  upsertModel,
} from '../ai/models/connections.ts'
import { procedure, router } from '../rpc.ts'

export const aiKeyRouter = router({
  overview: procedure.query(({ ctx }) => readOverview(ctx.database, ctx.userId)),
  upsert: procedure.input(aiKeyInputs.upsert).mutation(async ({ ctx, input }) => {
    await upsertConnection(ctx.database, ctx.userId, input)
    return readOverview(ctx.database, ctx.userId)
  }),
  update: procedure.input(aiKeyInputs.update).mutation(async ({ ctx, input }) => {
    await updateConnection(ctx.database, ctx.userId, input)
    return readOverview(ctx.database, ctx.userId)
  }),
  delete: procedure.input(aiKeyInputs.delete).mutation(async ({ ctx, input }) => {
    await deleteConnection(ctx.database, ctx.userId, input)
    return readOverview(ctx.database, ctx.userId)
  }),
  upsertModel: procedure.input(aiKeyInputs.upsertModel).mutation(async ({ ctx, input }) => {
    await upsertModel(ctx.database, ctx.userId, input)
    return readOverview(ctx.database, ctx.userId)
  }),
  setBinding: procedure.input(aiKeyInputs.setBinding).mutation(async ({ ctx, input }) => {
    await setBinding(ctx.database, ctx.userId, input)
    return readOverview(ctx.database, ctx.userId)
  }),
})
