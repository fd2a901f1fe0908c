import { z } from 'zod'
import { byId, tzOffsetMinutes } from '../sharedInputs.ts'

export const reviewInputs = {
  daily: z.object({ tzOffsetMinutes }),
  random: z.object({
    limit: z.number().int().min(1).max(100).default(30),
    createdFrom: z.coerce.date().optional(),
    createdTo: z.coerce.date().optional(),
  }),
  markReviewed: byId,
}
