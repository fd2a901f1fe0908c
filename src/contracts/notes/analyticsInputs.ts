import { z } from 'zod'
import { place } from '../sharedInputs.ts'

export const analyticsInputs = {
  monthly: z.object({
    month: z.string().regex(/^\d{4}-(?:0[1-9]|1[0-2])$/, 'month must be YYYY-MM'),
    ...place,
  }),
  insights: z.object(place),
}
