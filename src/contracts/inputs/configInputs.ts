import { z } from 'zod'

export const configInputs = {
  set: z.object({ key: z.string().min(1), value: z.unknown() }),
}
