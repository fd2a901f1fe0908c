import { aiKeyInputs } from '../../src/contracts/ai/aiInputs.ts'
import {
  deleteConnection,
  deleteModel,
  readOverview,
  setBinding,
  upsertModel,
} from '../ai/models/connections.ts'
import { keyOf, signInAddress } from '../ai/models/providerSignIn.ts'
import { providers } from '../ai/models/providers.ts'
import { changeConnection, discover, saveConnection } from '../ai/models/saveConnection.ts'
import { readUsage } from '../ai/models/usage.ts'
import { procedure, router } from '../rpc.ts'

/** Every change answers the whole overview. */
export const aiKeyRouter = router({
  providers: procedure.query(() => [...providers]),
  overview: procedure.query(({ ctx }) => readOverview(ctx.database, ctx.userId)),
  usage: procedure.query(({ ctx }) => readUsage(ctx.database, ctx.userId)),
  upsert: procedure.input(aiKeyInputs.upsert).mutation(async ({ ctx, input }) => {
    await saveConnection(ctx, input)
    return readOverview(ctx.database, ctx.userId)
  }),
  update: procedure.input(aiKeyInputs.update).mutation(async ({ ctx, input }) => {
    await changeConnection(ctx, input)
    return readOverview(ctx.database, ctx.userId)
  }),
  delete: procedure.input(aiKeyInputs.delete).mutation(async ({ ctx, input }) => {
    await deleteConnection(ctx.database, ctx.userId, input)
    return readOverview(ctx.database, ctx.userId)
  }),
  discoverModels: procedure
    .input(aiKeyInputs.discoverModels)
    .mutation(({ ctx, input }) => discover(ctx, input.connectionId)),
  upsertModel: procedure.input(aiKeyInputs.upsertModel).mutation(async ({ ctx, input }) => {
    await upsertModel(ctx.database, ctx.userId, input)
    return readOverview(ctx.database, ctx.userId)
  }),
  deleteModel: procedure.input(aiKeyInputs.deleteModel).mutation(async ({ ctx, input }) => {
    await deleteModel(ctx.database, ctx.userId, input.id)
    return readOverview(ctx.database, ctx.userId)
  }),
  setBinding: procedure.input(aiKeyInputs.setBinding).mutation(async ({ ctx, input }) => {
    await setBinding(ctx.database, ctx.userId, input)
    return readOverview(ctx.database, ctx.userId)
  }),
  /** Saves a model that the provider offers, and binds it. */
  setDiscoveredModel: procedure
    .input(aiKeyInputs.setDiscoveredModel)
    .mutation(async ({ ctx, input: { feature, ...model } }) => {
      const modelId = await upsertModel(ctx.database, ctx.userId, model)
      await setBinding(ctx.database, ctx.userId, { feature, modelId })
      return readOverview(ctx.database, ctx.userId)
    }),
  startOAuth: procedure.input(aiKeyInputs.startOAuth).mutation(({ ctx, input }) => {
    const { publicOrigin, pageOrigins, port } = ctx.settings
    const own = [publicOrigin, ...pageOrigins, `http://localhost:${port}`]
    return { authorizationUrl: signInAddress(input, own) }
  }),
  completeOAuth: procedure.input(aiKeyInputs.completeOAuth).mutation(async ({ ctx, input }) => {
    const key = await keyOf(input)
    await saveConnection(ctx, { provider: input.provider, name: 'OpenRouter', key })
  }),
})
