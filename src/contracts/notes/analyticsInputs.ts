import { z } from 'zod'
import { tzOffsetMinutes } from '../sharedInputs.ts'

export const analyticsInputs = {
  monthly: z.object({
    month: z.string().regex(/^\d{4}-(?:0[1-9]|1[0-2])$/, 'month must be YYYY-MM'),
    tzOffsetMinutes,
  }),
  insights: z.object({ tzOffsetMinutes }),
}
