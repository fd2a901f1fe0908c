import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'
import { filePath } from '../files/filePath.ts'

const address = new RegExp(`${filePath({ storedAs: '' })}([\\w-]+(?:\\.\\w+)?)`, 'g')

/** The names of the stored files that a text shows. */
export const filesShownIn = (text: string): string[] =>
  Array.from(text.matchAll(address), ([, name = '']) => name)

/**
 * Returns the names of the stored files that the user's notes show, except for one note or those in the trash. A picture
 * that was copied into another note is attached to the first one only.
 */
export async function filesShownInNotes(
  database: Database,
  ownerId: string,
  except: { noteId?: string; trash?: true } = {},
): Promise<Set<string>> {
  // The cover of a note is in its metadata.
  const text = sql<string>`content || metadataJson`
  let showing = database
    .selectFrom('note')
    .select(text.as('text'))
    .where('ownerId', '=', ownerId)
    .where(sql<boolean>`instr(${text}, ${filePath({ storedAs: '' })}) > 0`)
  if (except.noteId) showing = showing.where('id', '!=', except.noteId)
  if (except.trash) showing = showing.where('shelf', '!=', 'trash')
  const notes = await showing.execute()
  return new Set(notes.flatMap(({ text }) => filesShownIn(text)))
}
