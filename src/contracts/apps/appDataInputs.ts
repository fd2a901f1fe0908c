import { z } from 'zod'
import type { SecretSharePayload } from '../publishing/secretShare.ts'
import { newId } from '../sharedInputs.ts'
import { entityQuerySchema, entityTypeKey } from './entityQuery.ts'
import { jsonValue } from './jsonValue.ts'

const version = z.int().min(1)
const mediaUrl = z
  .string()
  .max(2048)
  .refine(
    (text) => URL.canParse(text) && new URL(text).protocol === 'https:',
    'Only HTTPS URLs are supported',
  )
const entityId = z.string().min(1).max(128)
const fileName = z.string().trim().min(1).max(255)

/** Seconds. A year. */
const longestLife = 31_536_000

/** The form of secrets that people share by link, so that any of them can be shared. */
const secretPayload = z.strictObject({
  title: z.string().max(200).optional(),
  username: z.string().max(1000).default(''),
  password: z.string().max(10_000),
  url: z.string().max(2048).optional(),
  notes: z.string().max(10_000).optional(),
}) satisfies z.ZodType<SecretSharePayload>

/** What Apps send to their data. Each call needs a capability too. */
export const appDataInputs = {
  createEntity: z.strictObject({
    typeKey: entityTypeKey,
    data: jsonValue,
    /** A second creation with the same key returns the first record. */
    idempotencyKey: z.string().min(1).max(200).optional(),
  }),
  queryEntities: entityQuerySchema,
  updateEntity: z.strictObject({ data: jsonValue, baseVersion: version }),
  /** Changes a record or a secret that has not changed since. */
  byVersion: z.strictObject({ baseVersion: version }),
  putState: z.strictObject({
    value: jsonValue,
    baseVersion: version.optional(),
    ttlSeconds: z.int().min(1).max(longestLife).optional(),
  }),
  uploadAsset: z.strictObject({
    entityId,
    fileName,
    mediaType: z.string().trim().min(1).max(127),
  }),
  importAsset: z.strictObject({ entityId, url: mediaUrl, fileName: fileName.optional() }),
  fetchNetwork: z.strictObject({ url: mediaUrl, responseType: z.enum(['text', 'json']) }),
  extractContent: z.strictObject({ url: mediaUrl }),
  aiAvailability: z.strictObject({ feature: z.literal('chat') }),
  generate: z.strictObject({
    prompt: z.string().max(16_000).regex(/\S/, 'A question is missing.'),
    system: z.string().max(4000).optional(),
    maxOutputTokens: z.int().min(64).max(4096).optional(),
  }),
  recordActivity: z.strictObject({
    entityId: z.string().regex(/^[\w-]{1,128}$/),
    occurrenceKey: z.string().regex(/^\d{4}-\d{2}-\d{2}$/),
  }),
  createSecret: z.strictObject({ id: newId, payload: secretPayload }),
  updateSecret: z.strictObject({ payload: secretPayload, baseVersion: version }),
  shareSecret: z.strictObject({
    expiresInSeconds: z.int().min(60).max(longestLife).optional(),
    maxViews: z.int().min(1).max(100).optional(),
  }),
}

export type EntityQuery = z.input<typeof appDataInputs.queryEntities>
