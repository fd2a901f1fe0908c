/*
 * Checks what callers send about desktop computers and agent runs. Unknown members of these
 * objects are dropped, whereas the executor, taken from the relay protocol, refuses them.
 * Executor, question and batch size come from there, so a change to those limits changes both.
 */
import { z } from 'zod'
import { freeValue } from '../sharedInputs.ts'
import { executorSchema, mostBatchedEvents, turnInput } from './relayEnvelope.ts'
import { agentRuntimes } from './vocabulary.ts'

/**
 * Computers, sessions and messages need a GUID, while conversations and turns take any key of 1 to
 * 128 units.
 */
const id = z.guid()
const key = z.string().min(1).max(128)
const challenge = z.string().min(1).max(256)
const signature = z.string().min(1).max(256)
const byDevice = z.object({ deviceId: id })

export const desktopDeviceInputs = {
  register: z.object({
    challenge,
    signature,
    publicKey: z.string().min(1).max(512),
    name: z.string().trim().min(1).max(200),
    platform: z.string().trim().min(1).max(64),
  }),
  localRunChallenge: byDevice,
  relayChallenge: byDevice,
  setRemoteAccess: z.object({ deviceId: id, enabled: z.boolean() }),
  controllerTicket: z.object({ deviceId: id, sessionId: id, controllerId: id }),
  deviceTicket: z.object({ deviceId: id, sessionId: id, challenge, signature }),
}

const runtime = z.enum(agentRuntimes)
const byTurn = z.object({ turnId: key })
/**
 * Both an input of its own and the base of `bindRuntime`, so a member added here becomes required
 * in both.
 */
const binding = z.object({ conversationId: key, deviceId: id })

export const agentRunInputs = {
  createConversation: z.object({ title: z.string().trim().min(1).max(200).optional() }),
  binding,
  bindRuntime: binding.extend({ runtime, bindingId: z.string().min(1).max(1024) }),
  start: z.object({
    conversationId: key,
    clientMessageId: id,
    runtime,
    executor: executorSchema,
    input: turnInput,
    /** Shows that the computer itself starts the turn, which needs no remote access. */
    localProof: z.object({ challenge, signature }).optional(),
  }),
  /** The events are checked one by one, because long texts in them are cut, not refused. */
  append: byTurn.extend({ events: z.array(freeValue).min(1).max(mostBatchedEvents) }),
  interrupt: byTurn,
}
