import { sql } from 'kysely'
import type { z } from 'zod'
import type { searchInputs } from '../../src/contracts/inputs/searchInputs.ts'
import type { NoteListPage } from '../../src/contracts/note.ts'
import { searchable } from '../../src/contracts/searchable.ts'
import type { Database } from '../database/openDatabase.ts'
import { now } from './clock.ts'
import { readCursor, writeCursor } from './listPosition.ts'
import { readNotes } from './readNotes.ts'

/** The notes whose title or text contains every word of the query, last changed first. Trashed notes are left out. */
export async function searchNotes(
  database: Database,
  ownerId: string,
  { query, type, cursor, limit }: z.output<typeof searchInputs.notes>,
): Promise<NoteListPage> {
  const words = JSON.stringify([...new Set(searchable(query).split(/\s+/).filter(Boolean))])
  if (words === '[]') return { items: [] }

  let notes = database
    .selectFrom('note')
    .innerJoin('noteIndex', 'noteIndex.noteId', 'note.id')
    .select(['id', 'updatedAt as time'])
    .where('ownerId', '=', ownerId)
    .where('shelf', '!=', 'trash')
    .where(sql<boolean>`NOT EXISTS (SELECT 1 FROM json_each(${words}) WHERE instr(searchText, value) = 0)`)
    .orderBy('updatedAt', 'desc')
    .orderBy('id', 'desc')
    .limit(limit + 1)
  if (type) notes = notes.where('type', '=', type)
  if (cursor !== undefined) {
    const last = readCursor(cursor)
    notes = notes.where(({ eb, refTuple, tuple }) =>
      eb(refTuple('updatedAt', 'id'), '<', tuple(last.time, last.id)),
    )
  }

  // The extra note tells whether another page follows.
  const found = await notes.execute()
  const page = found.slice(0, limit)
  const items = await readNotes(
    database,
    ownerId,
    page.map(({ id }) => id),
  )
  const end = page.at(-1)
  if (!end || found.length <= limit) return { items }
  return { items, nextCursor: writeCursor({ ...end, since: now(), pinned: false }) }
}
