import { sql } from 'kysely'
import type { Database } from '../database/openDatabase.ts'

/** Updates the search index of a note. Call it after each change of its title or text. */
export async function writeNoteIndex(database: Database, noteId: string) {
  await sql`REPLACE INTO noteIndex (noteId, hasLink, hasTodo, words, searchText, shownText)
    SELECT id, hasLink(content), hasTodo(content), countWords(content), searchText(title, content),
      CASE WHEN instr(content, '<!--') OR content LIKE '---%' THEN searchText(title, withoutHiddenText(content)) END
    FROM note WHERE id = ${noteId}`.execute(database)
}
