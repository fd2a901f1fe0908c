// zod/mini, because the client checks these records too.
import * as z from 'zod/mini'
import { approvalDecisions, deviceCapabilities } from './vocabulary.ts'

/** In UTF-16 units, as all sides of the protocol count. `z.maxLength()` counts characters. */
export const notLongerThan = (most: number) =>
  z.check<string>(({ value, issues }) => {
    if (value.length > most) issues.push({ code: 'too_big', origin: 'string', maximum: most, input: value })
  })

export const textOf = (least: number, most: number) =>
  z.string().check(z.minLength(least), notLongerThan(most))

export const countFrom = (least: number) => z.int().check(z.gte(least))

export const listOf = <T extends z.core.SomeType>(item: T, least: number, most: number) =>
  z.array(item).check(z.minLength(least), z.maxLength(most))

/** `z.uuid()` would refuse ids of versions that it doesn't know. */
export const uuid = z.guid()

/** Names a conversation or a turn. */
const turnKey = textOf(1, 128)

export const timestamp = z.iso.datetime({ offset: true })

export const digest = z.string().check(z.regex(/^sha256:[0-9a-f]{64}$/))

/** Must be there, though it may be null. */
export const jsonValue = z.json()

/** What every record of one turn names. */
export const turnFields = { conversationId: turnKey, turnId: turnKey, executorEpoch: countFrom(1) }

export const approvalRequest = z.strictObject({
  requestId: uuid,
  turnId: turnKey,
  executorEpoch: countFrom(1),
  capability: z.enum(deviceCapabilities),
  toolName: textOf(1, 128),
  arguments: z.record(textOf(1, 128), jsonValue),
  effect: z.enum(['observe', 'create', 'modify', 'delete', 'execute', 'transmit']),
  target: textOf(1, 8192),
  reversibility: z.enum(['reversible', 'recoverable', 'irreversible']),
})

/** What an agent wants to do, and may not without the user's consent. */
export type ApprovalRequest = z.output<typeof approvalRequest>

const decided = {
  requestId: uuid,
  requestDigest: digest,
  decision: z.enum(approvalDecisions),
  /** Where the user has decided: on the computer itself, or elsewhere. */
  source: z.enum(['local', 'remote']),
}

export const approvalResolved = z.strictObject(decided)

export const approvalResolution = z.strictObject({
  ...decided,
  turnId: turnKey,
  executorEpoch: countFrom(1),
  decidedAt: timestamp,
})

/** The user's answer to a request. It carries the request's digest unchanged. */
export type ApprovalResolution = z.output<typeof approvalResolution>
