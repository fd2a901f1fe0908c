import { aiRecipeInputs } from '../../src/contracts/ai/aiInputs.ts'
import { createTool, deleteTool, generateTool, hideTool, showTool, toolCatalog } from '../ai/tools.ts'
import { procedure, router, usesReserve } from '../rpc.ts'

export const aiRecipeRouter = router({
  catalog: procedure.query(({ ctx }) => toolCatalog(ctx.database, ctx.userId)),
  create: procedure
    .input(aiRecipeInputs.create)
    .mutation(({ ctx, input }) => createTool(ctx.database, ctx.userId, input)),
  generate: procedure
    .input(aiRecipeInputs.generate)
    .mutation(({ ctx, input }) => generateTool(ctx, input.purpose, input.modelId)),
  delete: procedure
    .use(usesReserve)
    .input(aiRecipeInputs.delete)
    .mutation(({ ctx, input }) => deleteTool(ctx.database, ctx.userId, input.id)),
  dismissBuiltin: procedure
    .input(aiRecipeInputs.dismissBuiltin)
    .mutation(({ ctx, input }) => hideTool(ctx.database, ctx.userId, input.id)),
  restoreBuiltin: procedure
    .input(aiRecipeInputs.restoreBuiltin)
    .mutation(({ ctx, input }) => showTool(ctx.database, ctx.userId, input.id)),
})
