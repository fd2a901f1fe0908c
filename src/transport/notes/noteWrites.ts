import type { z } from 'zod'
import type { noteInputs } from '../../contracts/inputs/noteInputs.ts'

interface WriteOptions {
  /** Shown in place of `content` until the notes load again. */
  optimisticContent?: string
  /** The caller has the notes load again later. */
  deferInvalidation?: boolean
}

export type CreateNote = z.input<typeof noteInputs.create> & WriteOptions
export type UpdateNote = z.input<typeof noteInputs.update> & WriteOptions
