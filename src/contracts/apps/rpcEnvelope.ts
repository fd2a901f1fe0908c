import * as z from 'zod/mini'
import { byteLength, RPC_PROTOCOL } from './runtimeLimits.ts'
import { textOf } from './schemaParts.ts'

/** Bytes of JSON text. */
const mostBytes = 262_144

const identifier = textOf(8, 128).check(z.regex(/^[\w.:-]+$/))
const methodName = textOf(3, 128).check(z.regex(/^[a-z][a-z\d]*(?:\.[a-z][a-z\d]*)+$/))

/** Any JSON value. It must be there, though `z.unknown()` would let it be missing. */
const present = z.unknown().check(z.refine((value) => value !== undefined, 'a value is missing'))

const errorSchema = z.strictObject({
  code: z.enum(['CANCELLED', 'DUPLICATE_REQUEST', 'INTERNAL', 'METHOD_NOT_FOUND', 'RATE_LIMITED', 'TIMEOUT']),
  message: textOf(1, 240),
  retryable: z.optional(z.boolean()),
})

const head = { protocol: z.literal(RPC_PROTOCOL), sessionId: identifier }
const request = { ...head, requestId: identifier }

const envelopeSchema = z.discriminatedUnion('kind', [
  z.strictObject({ ...request, kind: z.literal('request'), method: methodName, payload: present }),
  z.strictObject({ ...request, kind: z.literal('cancel'), reason: z.optional(textOf(1, 160)) }),
  z.discriminatedUnion('ok', [
    z.strictObject({ ...request, kind: z.literal('response'), ok: z.literal(true), result: present }),
    z.strictObject({ ...request, kind: z.literal('response'), ok: z.literal(false), error: errorSchema }),
  ]),
  z.strictObject({ ...head, kind: z.literal('event'), event: methodName, payload: present }),
])

export type RpcError = z.output<typeof errorSchema>

/** A message between the client and a running App. */
export type RpcEnvelope = z.output<typeof envelopeSchema>

/** Checks a message, as JSON text or as a value. Throws if it is invalid or too large. */
export function parseRpcEnvelope(value: unknown, limit = mostBytes): RpcEnvelope {
  const text = typeof value === 'string' ? value : JSON.stringify(value)
  if (text === undefined) throw new Error('RPC envelope is not serializable')
  if (byteLength(text) > limit) {
    throw new Error(`RPC envelope exceeds the ${limit} byte limit`)
  }
  return envelopeSchema.parse(typeof value === 'string' ? JSON.parse(text) : value)
}
