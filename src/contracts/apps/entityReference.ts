// zod/mini, because the editor validates with this schema and loads on every visit.
import * as z from 'zod/mini'

const identifierOf = (part: string, separators: string, parts: '*' | '+') =>
  new RegExp(`^${part}(?:[${separators}][a-z0-9]+)${parts}$`)

/** A note's reference to an entity of an installed App, with a fallback for where the App is missing. */
export const entityReferenceSchema = z.strictObject({
  appId: z.string().check(z.minLength(3), z.maxLength(128), z.regex(identifierOf('[a-z0-9]+', '.-', '+'))),
  entityId: z.string().check(z.minLength(8), z.maxLength(128), z.regex(/^[\w.:-]+$/)),
  typeKey: z.string().check(z.maxLength(64), z.regex(identifierOf('[a-z][a-z0-9]*', '._-', '*'))),
  schemaVersion: z.int().check(z.gte(1), z.lte(2147483647)),
  fallback: z.strictObject({
    title: z.string().check(z.minLength(1), z.maxLength(160)),
    summary: z.optional(z.string().check(z.maxLength(500))),
  }),
})

export type EntityReference = z.infer<typeof entityReferenceSchema>
