import { aiKeyInputs } from '../../src/contracts/ai/aiInputs.ts'
import {
  deleteConnection,
  deleteModel,
  readOverview,
  setBinding,
  upsertModel,
} from '../ai/models/connections.ts'
import { completeSignIn, signInAddress } from '../ai/models/providerSignIn.ts'
import { providerAddresses, providers } from '../ai/models/providers.ts'
import { changeConnection, discover, saveConnection } from '../ai/models/saveConnection.ts'
import { readUsage } from '../ai/models/usage.ts'
import { changeThenRead, procedure, router, usesReserve } from '../rpc.ts'

const change = changeThenRead(({ database, userId, settings }) => readOverview(database, userId, settings))

export const aiKeyRouter = router({
  providers: procedure.query(() =>
    providers.map((entry) => ({ ...entry, defaultBaseURL: providerAddresses[entry.id] })),
  ),
  overview: procedure.query(({ ctx }) => readOverview(ctx.database, ctx.userId, ctx.settings)),
  usage: procedure.query(({ ctx }) => readUsage(ctx.database, ctx.userId)),
  upsert: procedure.input(aiKeyInputs.upsert).mutation(change(saveConnection)),
  update: procedure.input(aiKeyInputs.update).mutation(change(changeConnection)),
  delete: procedure
    .use(usesReserve)
    .input(aiKeyInputs.delete)
    .mutation(change(({ database, userId }, input) => deleteConnection(database, userId, input))),
  discoverModels: procedure
    .input(aiKeyInputs.discoverModels)
    .mutation(({ ctx, input }) => discover(ctx, input.connectionId)),
  upsertModel: procedure
    .input(aiKeyInputs.upsertModel)
    .mutation(change(({ database, userId }, input) => upsertModel(database, userId, input))),
  deleteModel: procedure
    .use(usesReserve)
    .input(aiKeyInputs.deleteModel)
    .mutation(change(({ database, userId }, { id }) => deleteModel(database, userId, id))),
  setBinding: procedure
    .input(aiKeyInputs.setBinding)
    .mutation(change(({ database, userId }, input) => setBinding(database, userId, input))),
  /** Saves a model that the provider offers, and binds it. */
  setDiscoveredModel: procedure.input(aiKeyInputs.setDiscoveredModel).mutation(
    change(async ({ database, userId }, { feature, ...model }) => {
      const modelId = await upsertModel(database, userId, model)
      await setBinding(database, userId, { feature, modelId })
    }),
  ),
  startOAuth: procedure.input(aiKeyInputs.startOAuth).mutation(({ ctx, input }) => {
    const { publicOrigin, pageOrigins, port } = ctx.settings
    const own = [publicOrigin, ...pageOrigins, `http://localhost:${port}`]
    return { authorizationUrl: signInAddress(input, own) }
  }),
  completeOAuth: procedure
    .input(aiKeyInputs.completeOAuth)
    .mutation(({ ctx, input }) => completeSignIn(ctx, input)),
})
