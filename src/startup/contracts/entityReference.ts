import { z } from 'zod'

const identifierOf = (part: string, separators: string, parts: '*' | '+') =>
  new RegExp(`^${part}(?:[${separators}][a-z0-9]+)${parts}$`)

/** How a note names an entity of an installed App, with what it shows where the App is missing. */
export const entityReferenceSchema = z.strictObject({
  appId: z
    .string()
    .min(3)
    .max(128)
    .regex(identifierOf('[a-z0-9]+', '.-', '+')),
  entityId: z
    .string()
    .min(8)
    .max(128)
    .regex(/^[\w.:-]+$/),
  typeKey: z
    .string()
    .max(64)
    .regex(identifierOf('[a-z][a-z0-9]*', '._-', '*')),
  schemaVersion: z.int().min(1).max(2147483647),
  fallback: z.strictObject({
    title: z.string().min(1).max(160),
    summary: z.string().max(500).optional(),
  }),
})

export type EntityReference = z.infer<typeof entityReferenceSchema>
