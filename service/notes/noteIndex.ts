import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'

/** Call it whenever the title or the text of a note has changed. */
export async function writeNoteIndex(database: Database, noteId: string) {
  await sql`REPLACE INTO noteIndex (noteId, hasLink, hasTodo, words, searchText)
    SELECT id, hasLink(content), hasTodo(content), countWords(content), searchText(title, content)
    FROM note WHERE id = ${noteId}`.execute(database)
}
