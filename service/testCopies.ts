import { sql } from 'kysely'
import { listed } from './database/listed.ts'
import type { Database } from './database/openDatabase.ts'

/** Copies a note with its tags many times, as "copy 0" and so on. */
export async function copyNote(database: Database, id: string, count: number) {
  const copies = listed(Array(count).fill(''))
  const others = sql`type, version, isTop, pinnedAt, unpinnedAt, archived, trashed, createdAt, updatedAt, metadataJson, content`
  await sql`INSERT INTO note (id, ownerId, ${others})
    SELECT 'copy ' || key, ownerId, ${others} FROM note JOIN ${copies} WHERE note.id = ${id}`.execute(
    database,
  )
  await sql`INSERT INTO noteTag (ownerId, path, noteId, position)
    SELECT ownerId, path, 'copy ' || key, position FROM noteTag JOIN ${copies} WHERE noteId = ${id}`.execute(
    database,
  )
}
