/*
 * Defines the messages that computers and their controllers exchange through a relay, and checks
 * them in both directions. `kind` selects a strict schema, which refuses unknown members; messages
 * about a turn also name it in their header, and nested events and approvals must agree with that.
 * Outgoing values and received texts pass the same steps in order: bounds, schema, lifetime.
 * Received texts are measured in bytes before that, and may also be messages of the relay itself.
 */
import * as z from 'zod/mini'
import { agentEventSchema } from './agentEvent.ts'
import {
  approvalResolution,
  countFrom,
  listOf,
  notLongerThan,
  textOf,
  timestamp,
  turnFields,
  uuid,
} from './fields.ts'
import { assertAgentJsonBounds } from './jsonBounds.ts'
import { agentErrorCodes, agentRuntimes, deviceCapabilities } from './vocabulary.ts'

/** Bytes of one text frame. */
export const mostFrameBytes = 1_048_576
/** Events of one envelope. */
export const mostBatchedEvents = 100
/**
 * Measured from `createdAt` to `expiresAt`, not from the present time, so an expired envelope
 * still parses.
 */
const longestLifeMs = 300_000

const protocolVersion = z.literal(1)

/**
 * `WithoutHeader` removes exactly these keys, so a field added here also disappears from
 * `EnvelopeBody` and must be supplied when the envelope is completed.
 */
const header = {
  protocolVersion,
  messageId: uuid,
  correlationId: uuid,
  sessionId: uuid,
  /** Numbers the sender's envelopes of this session. */
  transportSequence: countFrom(1),
  /** The highest number that the sender has received. */
  ackSequence: countFrom(0),
  createdAt: timestamp,
  expiresAt: timestamp,
}

/**
 * The turn's fields aren't part of `header`, so they stay in `EnvelopeBody` and whoever builds the
 * body must name the turn.
 */
const turnHeader = { ...header, ...turnFields }

/** Where a turn runs. */
export const executorSchema = z.discriminatedUnion('kind', [
  z.strictObject({ kind: z.literal('cloud') }),
  z.strictObject({ kind: z.literal('device'), deviceId: uuid }),
  z.strictObject({ kind: z.literal('local_cli') }),
])

/**
 * The order matters: trimming first makes a blank text empty, so that the minimum refuses it, and
 * blanks at the ends don't count towards the 100,000 units.
 */
export const turnInput = z.string().check(z.trim(), z.minLength(1), notLongerThan(100_000))

const appVersion = textOf(1, 64)
const supportedProtocolVersions = listOf(countFrom(1), 1, 8)
const runtime = z.enum(agentRuntimes)

/**
 * `role` decides which members are allowed: a controller that lists runtimes or capabilities is
 * refused. A device may send both lists empty, but must send them.
 */
const hello = z.discriminatedUnion('role', [
  z.strictObject({
    role: z.literal('device'),
    deviceId: uuid,
    appVersion,
    supportedProtocolVersions,
    runtimes: listOf(runtime, 0, 8),
    selectedRuntime: z.optional(runtime),
    capabilities: listOf(z.enum(deviceCapabilities), 0, 32),
  }),
  z.strictObject({
    role: z.literal('controller'),
    controllerId: uuid,
    appVersion,
    supportedProtocolVersions,
  }),
])

/**
 * The conversation is optional because an approval's resolution doesn't name one, while events do.
 */
interface TurnRecord {
  turnId: string
  executorEpoch: number
  conversationId?: string
}

/**
 * A turn's id alone isn't enough: a resolution for epoch 2 is refused in an envelope for epoch 1
 * of the same turn. The conversation is compared if the record names it.
 */
const isOfTurn = (record: TurnRecord, turn: TurnRecord) =>
  record.turnId === turn.turnId &&
  record.executorEpoch === turn.executorEpoch &&
  (record.conversationId === undefined || record.conversationId === turn.conversationId)

const code = z.enum(agentErrorCodes)
/**
 * Plain fields instead of a schema, because `terminal.error` wraps them in its payload while
 * `relay.error` spreads them beside its own members.
 */
const failure = { code, message: textOf(1, 4096), retryable: z.boolean() }

/**
 * `as const` keeps this a tuple, so the unions below infer a separate type for each kind. The
 * refinements compare payload and header, which neither part's schema could do alone.
 */
const envelopes = [
  z.strictObject({ ...header, kind: z.literal('hello'), payload: hello }),
  z.strictObject({
    ...header,
    kind: z.literal('resume'),
    payload: z.strictObject({ lastAckSequence: countFrom(0), lastDurableSequence: countFrom(0) }),
  }),
  z.strictObject({
    ...turnHeader,
    kind: z.literal('turn.start'),
    payload: z.strictObject({ runtime, executor: executorSchema, input: turnInput }),
  }),
  z.strictObject({
    ...turnHeader,
    kind: z.literal('turn.steer'),
    payload: z.strictObject({ input: turnInput }),
  }),
  z.strictObject({
    ...turnHeader,
    kind: z.literal('turn.cancel'),
    payload: z.strictObject({ reason: z.enum(['user_requested', 'device_shutdown']) }),
  }),
  z.strictObject({ ...turnHeader, kind: z.literal('approval.resolve'), payload: approvalResolution }).check(
    z.refine((envelope) => isOfTurn(envelope.payload, envelope), {
      error: 'approval resolution must match the envelope turn and executor epoch',
      path: ['payload'],
    }),
  ),
  z
    .strictObject({
      ...turnHeader,
      kind: z.literal('event.batch'),
      payload: z.strictObject({ events: listOf(agentEventSchema, 1, mostBatchedEvents) }),
    })
    .check(
      z.refine((envelope) => envelope.payload.events.every((event) => isOfTurn(event, envelope)), {
        error: 'event batch entries must match the envelope turn and executor epoch',
        path: ['payload', 'events'],
      }),
    ),
  z.strictObject({
    ...header,
    kind: z.literal('device.presence'),
    payload: z.strictObject({
      deviceId: uuid,
      state: z.enum(['online', 'busy', 'offline']),
      activeTurns: z.int().check(z.gte(0), z.lte(32)),
    }),
  }),
  z.strictObject({ ...header, kind: z.literal('terminal.error'), payload: z.strictObject(failure) }),
  z.strictObject({
    ...header,
    kind: z.literal('ack'),
    payload: z.strictObject({ acknowledgedSessionId: uuid, acceptedThrough: countFrom(0) }),
  }),
] as const

/** What the relay itself says. */
const relayMessages = [
  z.strictObject({
    protocolVersion,
    kind: z.literal('relay.error'),
    errorId: uuid,
    ...failure,
    createdAt: timestamp,
  }),
  z.strictObject({
    protocolVersion,
    kind: z.literal('relay.state'),
    deviceOnline: z.boolean(),
    controllerMode: z.optional(z.enum(['active', 'observer'])),
    createdAt: timestamp,
  }),
] as const

const envelopeSchema = z.discriminatedUnion('kind', envelopes)
/**
 * Wider than `envelopeSchema` by the relay's messages, so those can be received but don't pass
 * `parseAgentEnvelope`.
 */
const frameSchema = z.discriminatedUnion('kind', [...envelopes, ...relayMessages])

/** A message between a computer and those who follow it. */
export type RelayEnvelope = z.output<typeof envelopeSchema>
export type RelayFrame = z.output<typeof frameSchema>

/**
 * The conditional type applies `Omit` to each member of the union separately. `Omit` on the whole
 * union would keep just the common keys and lose the link between `kind` and `payload`.
 */
type WithoutHeader<T> = T extends unknown ? Omit<T, keyof typeof header> : never
/** An envelope before its sender has numbered it. */
export type EnvelopeBody = WithoutHeader<RelayEnvelope>

/**
 * Expects timestamps that the schema has already accepted: an unreadable date gives NaN, for which
 * neither comparison is true.
 */
export function assertEnvelopeLifetime({ createdAt, expiresAt }: { createdAt: string; expiresAt: string }) {
  // Parsing makes offsets comparable: 05:04:05+02:00 and 03:04:05Z are the same instant.
  const life = Date.parse(expiresAt) - Date.parse(createdAt)
  if (life <= 0) throw new Error('agent envelope expiry must be after creation')
  if (life > longestLifeMs) throw new Error('agent envelope lifetime exceeds limit')
}

/** Checks an envelope before it is sent. Returns it as the other side will read it. */
export function parseAgentEnvelope(value: unknown): RelayEnvelope {
  // Must precede the schema, which descends into nested JSON by recursion and would overflow the
  // stack on a cycle or a very deep value.
  assertAgentJsonBounds(value)
  // The parsed copy goes on, not `value`, so the caller gets trimmed input and filled-in defaults.
  const envelope = envelopeSchema.parse(value)
  assertEnvelopeLifetime(envelope)
  return envelope
}

/** Checks a received frame. */
export function parseAgentRelayFrame(text: string): RelayFrame {
  // No character has fewer bytes than units, so most long texts need no copy.
  if (text.length > mostFrameBytes || new TextEncoder().encode(text).length > mostFrameBytes) {
    throw new Error('agent envelope exceeds byte limit')
  }
  // Text that isn't JSON throws a SyntaxError here, which reaches the caller unchanged.
  const value: unknown = JSON.parse(text)
  assertAgentJsonBounds(value)
  const frame = frameSchema.parse(value)
  // Tells envelopes from the relay's own messages, which have no expiry, and narrows the type
  // accordingly.
  if ('expiresAt' in frame) assertEnvelopeLifetime(frame)
  return frame
}
