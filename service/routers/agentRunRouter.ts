import { TRPCError } from '@trpc/server'
import { agentRunInputs } from '../../src/contracts/agents/agentInputs.ts'
import { bindRuntime, findBinding } from '../agents/bindings.ts'
import { checkDeviceProof, checkRemoteAccess } from '../agents/devices.ts'
import { appendEvents, stopTurn } from '../agents/turnEvents.ts'
import { findTurn, startTurn } from '../agents/turns.ts'
import { createConversation } from '../ai/conversations.ts'
import { procedure, router } from '../rpc.ts'

export const agentRunRouter = router({
  createConversation: procedure
    .input(agentRunInputs.createConversation)
    .mutation(({ ctx, input }) => createConversation(ctx.database, ctx.userId, input.title ?? '')),
  binding: procedure
    .input(agentRunInputs.binding)
    .query(({ ctx, input }) => findBinding(ctx.database, ctx.userId, input)),
  bindRuntime: procedure
    .input(agentRunInputs.bindRuntime)
    .mutation(({ ctx, input }) => bindRuntime(ctx.database, ctx.userId, input)),
  start: procedure.input(agentRunInputs.start).mutation(async ({ ctx, input }) => {
    const { executor, localProof, ...turn } = input
    const { database, relay, userId } = ctx
    if (executor.kind !== 'device') {
      throw new TRPCError({ code: 'BAD_REQUEST', message: 'Agents run on a computer.' })
    }
    const { deviceId } = executor
    const store = { database, challenges: relay.challenges, userId }
    if (localProof) await checkDeviceProof(store, 'localRun', deviceId, localProof)
    else await checkRemoteAccess(database, userId, deviceId)
    return startTurn(database, userId, { ...turn, deviceId, isRemote: !localProof })
  }),
  append: procedure.input(agentRunInputs.append).mutation(async ({ ctx, input }) => {
    await appendEvents(ctx, await findTurn(ctx.database, ctx.userId, input.turnId), input.events)
  }),
  interrupt: procedure.input(agentRunInputs.interrupt).mutation(async ({ ctx, input }) => {
    await stopTurn(ctx, await findTurn(ctx.database, ctx.userId, input.turnId))
  }),
})
