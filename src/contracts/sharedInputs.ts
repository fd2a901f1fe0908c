import { z } from 'zod'
import { composed } from './composed.ts'
import { longestTagPath } from './tags/hashtags/hashtags.ts'
import { unsendableNames } from './unsendableNames.ts'

export const noteType = z.enum(['QUENZ', 'NOTE'])

/** "/"-joined segments; a parent's path is a prefix of its children's. */
export const joinedPath = z
  .string()
  .overwrite(composed)
  .min(1)
  .refine(
    (path) => !path.startsWith('/') && !path.endsWith('/') && !path.includes('//'),
    'invalid materialized path (no leading/trailing/double slashes)',
  )

export const tagPath = joinedPath.max(longestTagPath)

export const shareTheme = z.enum([
  'paper',
  'garden',
  'night',
  'editorial',
  'newspaper',
  'swiss',
  'typewriter',
  'pixel',
])

export const sharePassword = z.string().max(128)

/** Creates, changes or revokes a link. */
export const linkSettings = {
  id: z.string(),
  isCancel: z.boolean().default(false),
  password: sharePassword.optional(),
  expireAt: z.coerce.date().nullish(),
}

/** Opens a link. */
export const byLink = z.object({ shareEncryptedUrl: z.string().min(1), password: sharePassword.optional() })

export const isoTime = z.iso.datetime()

/**
 * Client-generated id of a new record, which makes creation idempotent: browsers repeat requests after a lost
 * connection.
 */
export const newId = z.uuid().optional()

export const byId = z.object({ id: z.string() })

/** The time zone of the user. */
export const place = {
  /** Minutes east of UTC, now. */
  tzOffsetMinutes: z.number().int().min(-840).max(840).default(0),
  timeZone: z.string().max(64).optional(),
}

const refusal = { error: `These names cannot be stored: ${[...unsendableNames].join(', ')}` }

const hasSendableNames = (value: unknown): boolean =>
  typeof value !== 'object' ||
  value === null ||
  Object.entries(value).every(([name, member]) => !unsendableNames.has(name) && hasSendableNames(member))

/** Thousands of levels overflow the stack of the serializer, which would fail the whole response. */
const deepestValue = 100

const isNestedWithin = (levels: number, value: unknown): boolean =>
  typeof value !== 'object' ||
  value === null ||
  (levels > 0 && Object.values(value).every((member) => isNestedWithin(levels - 1, member)))

/** A name chosen by the caller. */
export const freeName = z
  .string()
  .min(1)
  .refine((name) => !unsendableNames.has(name), refusal)

/** A JSON value of any shape. */
export const freeValue = z
  .unknown()
  .refine((value) => isNestedWithin(deepestValue, value), {
    error: `A value can have at most ${deepestValue} levels.`,
    abort: true,
  })
  .refine(hasSendableNames, refusal)

/** A value that lists show many of: only as long as this number of characters, as JSON. */
export const shortValue = (name: string, longest: number) =>
  freeValue.refine((value) => JSON.stringify({ value }).length <= longest, {
    error: `${name} can have at most ${longest.toLocaleString('en')} characters.`,
  })
