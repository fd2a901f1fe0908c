import type { z } from 'zod'
import type { noteInputs } from '../../contracts/inputs/noteInputs.ts'

/** Which notes a list holds. */
export type NoteListQuery = Partial<z.output<typeof noteInputs.list>>

const listDefaults = { limit: 20 } satisfies NoteListQuery

export const withListDefaults = <Query extends NoteListQuery>(query: Query) => ({ ...listDefaults, ...query })
