import { z } from 'zod'

/** Minutes east of UTC. */
const tzOffsetMinutes = z.number().int().min(-840).max(840).default(0)

export const analyticsInputs = {
  monthly: z.object({
    month: z.string().regex(/^\d{4}-\d{2}$/, 'month must be YYYY-MM'),
    tzOffsetMinutes,
  }),
  insights: z.object({ tzOffsetMinutes }),
}
