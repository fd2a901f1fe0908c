import { z } from 'zod'
import { freeName, freeValue } from './shared.ts'

export const configInputs = {
  set: z.object({ key: freeName, value: freeValue }),
}
