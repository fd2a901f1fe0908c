import { z } from 'zod'
import { byId, place } from '../sharedInputs.ts'

export const reviewInputs = {
  daily: z.object(place),
  random: z.object({
    limit: z.number().int().min(1).max(100).default(30),
    createdFrom: z.coerce.date().optional(),
    createdTo: z.coerce.date().optional(),
  }),
  markReviewed: byId,
}
