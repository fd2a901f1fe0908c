import { TRPCError } from '@trpc/server'
import { desktopDeviceInputs } from '../../src/contracts/agents/agentInputs.ts'
import {
  checkDeviceProof,
  checkRemoteAccess,
  findDevice,
  listDevices,
  registerDevice,
  setRemoteAccess,
} from '../agents/devices.ts'
import type { RelayClaims } from '../agents/relay/RelayTickets.ts'
import { type Context, procedure, router } from '../rpc.ts'

type UserContext = Context & { userId: string }

const storeOf = ({ database, relay, userId }: UserContext) => ({
  database,
  challenges: relay.challenges,
  userId,
})

async function issueTicket(context: UserContext, holder: Omit<RelayClaims, 'userId' | 'signInId'>) {
  const { database, relay, userId, signInId } = context
  if (!signInId) throw new TRPCError({ code: 'FORBIDDEN', message: 'Sign in to reach your computers.' })
  await checkRemoteAccess(database, userId, holder.deviceId)
  return { ticket: relay.tickets.issue({ ...holder, userId, signInId }) }
}

export const desktopDeviceRouter = router({
  list: procedure.query(({ ctx }) => listDevices(ctx.database, ctx.userId)),
  enrollmentChallenge: procedure.mutation(({ ctx }) => ({
    challenge: ctx.relay.challenges.issue({ userId: ctx.userId, purpose: 'enrolment' }),
  })),
  register: procedure
    .input(desktopDeviceInputs.register)
    .mutation(({ ctx, input }) => registerDevice(storeOf(ctx), input)),
  localRunChallenge: procedure
    .input(desktopDeviceInputs.localRunChallenge)
    .mutation(async ({ ctx: { database, relay, userId }, input: { deviceId } }) => {
      await findDevice(database, userId, deviceId)
      return { challenge: relay.challenges.issue({ userId, purpose: 'localRun', deviceId }) }
    }),
  relayChallenge: procedure
    .input(desktopDeviceInputs.relayChallenge)
    .mutation(async ({ ctx: { database, relay, userId }, input: { deviceId } }) => {
      await findDevice(database, userId, deviceId)
      return { challenge: relay.challenges.issue({ userId, purpose: 'relay', deviceId }) }
    }),
  setRemoteAccess: procedure.input(desktopDeviceInputs.setRemoteAccess).mutation(async ({ ctx, input }) => {
    const device = await setRemoteAccess(ctx.database, ctx.userId, input)
    if (!device.remoteAccessEnabled) ctx.relay.endDevice(device.id)
    return device
  }),
  controllerTicket: procedure
    .input(desktopDeviceInputs.controllerTicket)
    .mutation(({ ctx, input: { deviceId, sessionId } }) =>
      issueTicket(ctx, { role: 'controller', deviceId, sessionId }),
    ),
  deviceTicket: procedure
    .input(desktopDeviceInputs.deviceTicket)
    .mutation(async ({ ctx, input: { deviceId, sessionId, ...signed } }) => {
      await checkDeviceProof(storeOf(ctx), 'relay', deviceId, signed)
      return issueTicket(ctx, { role: 'device', deviceId, sessionId })
    }),
})
