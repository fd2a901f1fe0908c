import { z } from 'zod'
import { freeName, freeValue } from '../sharedInputs.ts'

export const configInputs = {
  set: z.object({
    key: freeName,
    value: freeValue,
    /**
     * For a setting that holds several options: the names of those that were chosen. The others stay as they are stored,
     * since another window may have changed them.
     */
    options: z.array(freeName).max(50).optional(),
  }),
}
