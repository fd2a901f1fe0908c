import { z } from 'zod'

export const taskInputs = {
  upsertTask: z.object({ type: z.enum(['start', 'stop']), task: z.literal('auto-archive-quenzo') }),
}
