import { z } from 'zod'
import { freeName, freeValue } from '../sharedInputs.ts'

export const configInputs = {
  set: z.object({ key: freeName, value: freeValue }),
}
