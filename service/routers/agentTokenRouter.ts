import { agentTokenInputs } from '../../src/contracts/tokens/agentTokenInputs.ts'
import { procedure, router, usesReserve } from '../rpc.ts'
import { createToken, deleteToken, listTokens, updateToken } from '../tokens/agentTokens.ts'

export const agentTokenRouter = router({
  list: procedure.query(({ ctx }) => listTokens(ctx.database, ctx.userId)),
  create: procedure
    .input(agentTokenInputs.create)
    .mutation(({ ctx, input }) =>
      createToken(ctx.database, ctx.userId, { ...input, name: input.name || 'Token' }, ctx.signInId),
    ),
  update: procedure
    .input(agentTokenInputs.update)
    .mutation(({ ctx, input }) => updateToken(ctx.database, ctx.userId, input)),
  delete: procedure
    .use(usesReserve)
    .input(agentTokenInputs.delete)
    .mutation(async ({ ctx, input }) => {
      await deleteToken(ctx.database, ctx.userId, input.id)
    }),
})
