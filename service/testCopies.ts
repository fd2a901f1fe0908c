import { sql } from 'kysely'
import { listed } from './database/listed.ts'
import type { Database } from './database/openDatabase.ts'

/** Copies a note many times, and returns the ids: written one by one, thousands would take minutes. */
export async function copyNote(database: Database, id: string, count: number) {
  const copies = listed(Array(count).fill(''))
  const others = sql`type, version, isTop, pinnedAt, unpinnedAt, archived, trashed, createdAt, updatedAt, metadataJson, content`
  await sql`INSERT INTO note (id, ownerId, ${others})
    SELECT ${id} || key, ownerId, ${others} FROM note JOIN ${copies} WHERE note.id = ${id}`.execute(database)
  await sql`INSERT INTO noteTag (ownerId, path, noteId, position)
    SELECT ownerId, path, ${id} || key, position FROM noteTag JOIN ${copies} WHERE noteId = ${id}`.execute(
    database,
  )
  await sql`INSERT INTO noteIndex (noteId, hasLink, hasTodo, words, searchText, shownText)
    SELECT ${id} || key, hasLink, hasTodo, words, searchText, shownText
    FROM noteIndex JOIN ${copies} WHERE noteId = ${id}`.execute(database)
  return Array.from({ length: count }, (_, index) => `${id}${index}`)
}
