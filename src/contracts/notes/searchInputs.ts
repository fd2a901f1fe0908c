import { z } from 'zod'
import { noteType } from '../sharedInputs.ts'

const limit = z.number().int().min(1).max(50).default(20)

const notes = z.object({
  query: z.string(),
  mode: z.enum(['ai', 'lexical']).optional(),
  type: noteType.optional(),
  cursor: z.string().optional(),
  limit,
})

export const searchInputs = {
  notes,
  related: notes,
  unified: z.strictObject({
    query: z.string(),
    sources: z
      .array(z.enum(['NOTE', 'APP_ENTITY']))
      .min(1)
      .max(2)
      .refine((sources) => new Set(sources).size === sources.length, 'Search sources must be unique')
      .default(['NOTE', 'APP_ENTITY']),
    cursor: z.string().min(1).max(4096).optional(),
    direction: z.enum(['forward', 'backward']).optional(),
    limit,
  }),
}
