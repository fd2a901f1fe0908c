import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'
import { filePath } from '../files/filePath.ts'

const address = new RegExp(`${filePath({ storedAs: '' })}([\\w-]+(?:\\.\\w+)?)`, 'g')

/**
 * Returns the names of the stored files that the user's notes show, except for one note. A picture that was copied into
 * another note is attached to the first one only.
 */
export async function filesShownInNotes(
  database: Database,
  ownerId: string,
  exceptNoteId = '',
): Promise<Set<string>> {
  // The cover of a note is in its metadata.
  const text = sql<string>`content || metadataJson`
  const notes = await database
    .selectFrom('note')
    .select(text.as('text'))
    .where('ownerId', '=', ownerId)
    .where('id', '!=', exceptNoteId)
    .where(sql<boolean>`instr(${text}, ${filePath({ storedAs: '' })}) > 0`)
    .execute()
  return new Set(notes.flatMap(({ text }) => Array.from(text.matchAll(address), ([, name = '']) => name)))
}
