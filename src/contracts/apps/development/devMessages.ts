/*
 * Defines and checks the messages that pass between the tools of App makers and the client during
 * development. A hello has a schema of its own; snapshots, statuses and acks go through
 * parseDevMessage, which measures the text first and then lets the kind pick the schema. Status,
 * ack and snapshot share a session ID and a sequence number, by which they can be matched. The
 * objects are strict, so an unknown key is refused.
 */
import * as z from 'zod/mini'
import { appManifestSchema } from '../manifest/appManifest.ts'
import { resourceEntrySchema } from '../release/resourceIndex.ts'
import { byteLength } from '../runtimeLimits.ts'
import { integerOf, rules, textOf } from '../schemaParts.ts'
import { APP_TARGETS } from '../vocabulary.ts'
import { DEV_PROTOCOL, devAppId, devIdentifier, devToken } from './devSession.ts'

/** Bytes of a message's text. */
export const DEV_MESSAGE_LIMIT = 3 * 1024 * 1024

/**
 * Spread into every kind of message, so another protocol number is refused whatever the kind.
 */
const head = { protocol: z.literal(DEV_PROTOCOL) }
/**
 * The upper end keeps numbers exact, as larger integers can no longer be told apart reliably. A
 * status or ack may carry 0, while a snapshot starts at 1.
 */
const sequence = integerOf(0, Number.MAX_SAFE_INTEGER)

/** The first message on a new socket. */
export const devHelloSchema = z.strictObject({
  ...head,
  kind: z.literal('hello'),
  role: z.enum(['cli', 'host']),
  appId: devAppId,
  pairingToken: devToken,
})

export type DevHello = z.output<typeof devHelloSchema>

/**
 * Lines and columns count from 1. A diagnostic that belongs to no place leaves them out.
 */
const place = z.optional(z.int().check(z.gte(1)))

const devDiagnostic = z.strictObject({
  file: z.optional(textOf(1, 512)),
  line: place,
  column: place,
  severity: z.enum(['info', 'warning', 'error']),
  code: textOf(1, 96),
  message: textOf(1, 1000),
})

/** What a build has to say. */
export type DevDiagnostic = z.output<typeof devDiagnostic>

const devStatus = z.strictObject({
  ...head,
  kind: z.literal('status'),
  sessionId: devIdentifier,
  sequence,
  status: z.enum(['paired', 'build-started', 'build-failed', 'build-succeeded', 'disconnected']),
  diagnostics: z._default(z.array(devDiagnostic).check(z.maxLength(100)), []),
})

export type DevStatus = z.output<typeof devStatus>

export const devAckSchema = z.strictObject({
  ...head,
  kind: z.literal('ack'),
  sessionId: devIdentifier,
  sequence,
  accepted: z.boolean(),
  reason: z.enum(['accepted', 'stale', 'invalid', 'permission-review', 'activation-failed']),
})

/** What the client has done with a snapshot. */
export type DevAck = z.output<typeof devAckSchema>

const locale = textOf(2, 35)

/**
 * Beyond the shape of each field, the parts must agree: the manifest names the same App, it
 * declares the built target, and each indexed resource has its text. Object.hasOwn makes that last
 * test exact, since a path such as 'toString' would otherwise be found on the prototype.
 */
export const devSnapshotSchema = z
  .strictObject({
    ...head,
    kind: z.literal('snapshot'),
    sessionId: devIdentifier,
    sequence: integerOf(1, Number.MAX_SAFE_INTEGER),
    snapshotId: devIdentifier,
    appId: devAppId,
    target: z.enum(APP_TARGETS),
    change: z.enum(['runtime', 'structural']),
    /** Of the bundle. */
    digest: z.string().check(z.regex(/^sha256:[\da-f]{64}$/)),
    builtAt: z.string().check(z.refine((text) => !Number.isNaN(Date.parse(text)), 'must be a time')),
    manifest: appManifestSchema,
    bundle: z.string().check(z.minLength(1)),
    resourceIndex: z.strictObject({
      version: z.literal(1),
      totalBytes: integerOf(0, 10 * 1024 * 1024),
      resources: z.array(resourceEntrySchema).check(z.maxLength(1024)),
    }),
    localeIndex: z.strictObject({
      version: z.literal(1),
      defaultLocale: locale,
      locales: z
        .array(z.strictObject({ locale, direction: z.enum(['ltr', 'rtl']), resourceId: textOf(1, 128) }))
        .check(z.minLength(1), z.maxLength(64)),
    }),
    /** The text of each file, by its path. */
    resourceFiles: z.record(textOf(1, 240), z.string().check(z.maxLength(1024 * 1024))),
  })
  .check(
    rules(({ appId, target, manifest, resourceIndex, resourceFiles }) => [
      ...(manifest.appId === appId
        ? []
        : [{ path: ['manifest', 'appId'], message: 'snapshot App ID mismatch' }]),
      ...(manifest.targets[target] ? [] : [{ path: ['target'], message: 'snapshot target is not declared' }]),
      ...resourceIndex.resources
        .filter(({ path }) => !Object.hasOwn(resourceFiles, path))
        .map(({ path }) => ({
          path: ['resourceFiles', path],
          message: 'compiled resource body is missing',
        })),
    ]),
  )

/** One build of an App, with all that is needed to run it. */
export type DevSnapshot = z.output<typeof devSnapshotSchema>

/**
 * Hello is not among the options, so parseDevMessage refuses it.
 */
const devMessage = z.discriminatedUnion('kind', [devSnapshotSchema, devStatus, devAckSchema])

/** Checks a message of the tools of App makers. Throws if it is invalid or too large. */
export function parseDevMessage(message: unknown): DevSnapshot | DevStatus | DevAck {
  const text = typeof message === 'string' ? message : JSON.stringify(message)
  // The size is tested before JSON.parse, so an oversized string is never parsed. An empty string
  // also stops here, as does undefined, for which JSON.stringify gives no text.
  if (!text || byteLength(text) > DEV_MESSAGE_LIMIT) {
    throw new Error('Development message exceeds the size limit')
  }
  // Text that is not JSON throws a SyntaxError here, and a wrong shape throws the schema's error.
  // A message that came as an object is checked as it is, its text having served only for
  // measuring.
  return devMessage.parse(typeof message === 'string' ? JSON.parse(text) : message)
}
