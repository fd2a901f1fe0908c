import { z } from 'zod'
import { tzOffsetMinutes } from '../sharedInputs.ts'

const place = { tzOffsetMinutes, timeZone: z.string().max(64).optional() }

export const analyticsInputs = {
  monthly: z.object({
    month: z.string().regex(/^\d{4}-(?:0[1-9]|1[0-2])$/, 'month must be YYYY-MM'),
    ...place,
  }),
  insights: z.object(place),
}
