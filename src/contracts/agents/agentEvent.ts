import * as z from 'zod/mini'
import {
  approvalRequest,
  approvalResolved,
  countFrom,
  digest,
  jsonValue,
  listOf,
  textOf,
  timestamp,
  turnFields,
  uuid,
} from './fields.ts'
import { agentCapabilities, agentErrorCodes, agentRuntimes, turnStatuses } from './vocabulary.ts'

const common = {
  protocolVersion: z.literal(1),
  eventId: uuid,
  ...turnFields,
  createdAt: timestamp,
  visibility: z.enum(['user', 'private']),
}

/** Stored, and numbered within the turn without gaps. */
const durable = { ...common, sequence: countFrom(1), delivery: z._default(z.literal('durable'), 'durable') }

/** Never stored: a durable event repeats what it says. */
const transient = {
  ...common,
  delivery: z.literal('transient'),
  streamSequence: countFrom(1),
  afterDurableSequence: countFrom(0),
}

const item = { itemId: uuid }

const phase = z.optional(z.enum(['commentary', 'final_answer']))
const runtime = z.enum(agentRuntimes)
const errorCode = z.enum(agentErrorCodes)

const artifact = z.strictObject({
  scope: z.enum(['device', 'cloud']),
  id: textOf(1, 256),
  byteLength: z.int().check(z.gte(0), z.lte(1_073_741_824)),
  sha256: z.optional(z.string().check(z.regex(/^[0-9a-f]{64}$/))),
})

/** What was cut must be readable elsewhere. */
const wholeOrElsewhere = (error: string) =>
  z.refine<{ truncated: boolean; artifact?: unknown }>(
    ({ truncated, artifact }) => !truncated || artifact !== undefined,
    error,
  )

const invocation = z.discriminatedUnion('kind', [
  z.strictObject({ kind: z.literal('argv'), argv: listOf(textOf(0, 32_768), 1, 256) }),
  z.strictObject({ kind: z.literal('shell'), command: textOf(1, 65_536) }),
])

const planStep = z.strictObject({
  text: textOf(1, 2048),
  status: z.enum(['pending', 'in_progress', 'completed']),
})

const toolCall = { requestId: uuid, toolName: textOf(1, 128), input: z.optional(jsonValue) }

const extensionKey = textOf(1, 128).check(z.regex(/^[a-z][a-z\d-]*\.[a-z][a-z\d._-]*$/))

export const agentEventSchema = z.discriminatedUnion('type', [
  z.strictObject({
    ...durable,
    type: z.literal('turn.status'),
    payload: z.strictObject({
      status: z.enum(turnStatuses),
      errorCode: z.optional(textOf(1, 128)),
      message: z.optional(textOf(0, 4096)),
    }),
  }),
  z.strictObject({
    ...transient,
    ...item,
    type: z.literal('assistant.text.delta'),
    payload: z.strictObject({ delta: textOf(1, 65_536), phase }),
  }),
  z.strictObject({
    ...durable,
    ...item,
    delivery: z.literal('durable'),
    type: z.literal('assistant.text.snapshot'),
    payload: z.strictObject({ text: textOf(0, 262_144), final: z.boolean(), phase }),
  }),
  z.strictObject({
    ...transient,
    ...item,
    type: z.literal('reasoning.delta'),
    payload: z.strictObject({ delta: textOf(1, 65_536) }),
  }),
  z.strictObject({
    ...durable,
    itemId: z.optional(uuid),
    type: z.literal('reasoning.summary'),
    payload: z.strictObject({ text: textOf(1, 32_768) }),
  }),
  z.strictObject({
    ...durable,
    type: z.literal('plan.updated'),
    payload: z.strictObject({ explanation: z.optional(textOf(0, 8192)), steps: listOf(planStep, 1, 100) }),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('command.started'),
    payload: z.strictObject({ invocation, cwd: textOf(1, 4096), displayCommand: textOf(1, 65_536) }),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('command.output'),
    payload: z
      .strictObject({
        stream: z.enum(['stdout', 'stderr']),
        text: textOf(0, 65_536),
        truncated: z.boolean(),
        artifact: z.optional(artifact),
      })
      .check(wholeOrElsewhere('truncated output requires an artifact reference')),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('command.completed'),
    payload: z.strictObject({
      exitCode: z.nullable(z.int()),
      signal: z.optional(textOf(1, 64)),
      durationMs: countFrom(0),
      outcome: z.enum(['completed', 'failed', 'cancelled', 'timeout']),
    }),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('tool.started'),
    payload: z.strictObject(toolCall),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('tool.progress'),
    payload: z.strictObject({
      requestId: uuid,
      toolName: z.optional(textOf(1, 128)),
      message: textOf(1, 32_768),
    }),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('tool.completed'),
    payload: z.strictObject({ ...toolCall, result: jsonValue }),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('tool.failed'),
    payload: z.strictObject({
      ...toolCall,
      code: errorCode,
      message: textOf(1, 4096),
      retryable: z.boolean(),
    }),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('file.changed'),
    payload: z
      .strictObject({
        operation: z.enum(['create', 'modify', 'trash', 'delete']),
        path: textOf(1, 4096),
        diff: textOf(0, 131_072),
        truncated: z.boolean(),
        artifact: z.optional(artifact),
      })
      .check(wholeOrElsewhere('truncated diff requires an artifact reference')),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('approval.requested'),
    payload: z.strictObject({
      request: approvalRequest,
      requestDigest: digest,
      reason: textOf(1, 4096),
      remoteApprovalAllowed: z.boolean(),
      expiresAt: timestamp,
    }),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('approval.resolved'),
    payload: approvalResolved,
  }),
  z.strictObject({
    ...durable,
    type: z.literal('runtime.warning'),
    payload: z.strictObject({ code: errorCode, message: textOf(1, 4096) }),
  }),
  z.strictObject({
    ...durable,
    type: z.literal('usage.recorded'),
    payload: z.strictObject({
      inputTokens: countFrom(0),
      outputTokens: countFrom(0),
      cachedInputTokens: z.optional(countFrom(0)),
    }),
  }),
  z.strictObject({
    ...durable,
    type: z.literal('checkpoint.created'),
    payload: z.strictObject({
      summary: textOf(1, 32_768),
      completed: listOf(textOf(1, 2048), 0, 100),
      pending: listOf(textOf(1, 2048), 0, 100),
      changedFiles: listOf(textOf(1, 4096), 0, 1000),
      unavailableCapabilities: listOf(z.enum(agentCapabilities), 0, 32),
      contentHash: digest,
    }),
  }),
  z.strictObject({
    ...durable,
    type: z.literal('context.compacted'),
    payload: z.strictObject({ runtime, automatic: z.boolean(), summaryAvailable: z.boolean() }),
  }),
  z.strictObject({
    ...durable,
    ...item,
    type: z.literal('harness.extension'),
    payload: z.strictObject({ runtime, key: extensionKey, title: textOf(1, 256), data: jsonValue }).check(
      z.refine(({ runtime, key }) => key.startsWith(`${runtime}.`), {
        error: 'extension namespace must match its harness',
        path: ['key'],
      }),
    ),
  }),
])

/** What an agent reports of its turn. */
export type AgentEvent = z.output<typeof agentEventSchema>
export type DurableAgentEvent = Extract<AgentEvent, { delivery: 'durable' }>
export type AgentEventOf<Type extends AgentEvent['type']> = Extract<AgentEvent, { type: Type }>
