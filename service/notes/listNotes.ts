import { sql } from 'kysely'
import type { z } from 'zod'
import type { NoteListPage } from '../../src/contracts/notes/note.ts'
import type { noteInputs } from '../../src/contracts/notes/noteInputs.ts'
import { now } from '../database/clock.ts'
import type { Database } from '../database/openDatabase.ts'
import { filePath } from '../files/filePath.ts'
import { readCursor, writeCursor } from './listPosition.ts'
import { isLinkOffered, isTagged } from './noteParts.ts'
import { readNotes } from './readNotes.ts'
import { shortenPage } from './shortenPage.ts'

type Filter = z.output<typeof noteInputs.list>

const indexed = (column: 'hasLink' | 'hasTodo') =>
  sql`(SELECT ${sql.ref(column)} FROM noteIndex WHERE noteId = note.id)`

/** A picture in several notes is attached to the first of them only. */
const showsFile = sql`(
  EXISTS (SELECT 1 FROM file WHERE noteId = note.id) OR instr(content, ${filePath({ storedAs: '' })}) > 0
)`

/** Who looks for what others can read must not miss an archived note. */
function shelvesOf({ trashed, archived, isShare }: Filter): ('notes' | 'archive' | 'trash')[] {
  if (trashed) return ['trash']
  if (archived) return ['archive']
  return isShare && archived === undefined ? ['notes', 'archive'] : ['notes']
}

function filtered(database: Database, ownerId: string, filter: Filter) {
  const { type, tagPath, createdFrom, createdTo, hasTag, hasFile, hasLink, hasTodo } = filter
  let notes = database
    .selectFrom('note')
    .where('ownerId', '=', ownerId)
    .where('shelf', 'in', shelvesOf(filter))
  if (type) notes = notes.where('type', '=', type)
  if (createdFrom) notes = notes.where('createdAt', '>=', createdFrom.getTime())
  if (createdTo) notes = notes.where('createdAt', '<=', createdTo.getTime())
  if (filter.isShare !== undefined)
    notes = notes.where(
      sql`EXISTS (
        SELECT 1 FROM noteShare
        WHERE noteId = note.id AND ${isLinkOffered} AND (expiresAt IS NULL OR expiresAt > ${Date.now()})
      )`,
      '=',
      Number(filter.isShare),
    )
  if (hasTag !== undefined)
    notes = notes.where(sql`EXISTS (SELECT 1 FROM noteTag WHERE noteId = note.id)`, '=', Number(hasTag))
  if (hasFile !== undefined) notes = notes.where(showsFile, '=', Number(hasFile))
  if (hasLink !== undefined) notes = notes.where(indexed('hasLink'), '=', Number(hasLink))
  if (hasTodo !== undefined) notes = notes.where(indexed('hasTodo'), '=', Number(hasTodo))
  for (const path of [...(tagPath ? [tagPath] : []), ...(filter.tagPaths ?? [])]) {
    // A correlated subquery: with a join, SQLite would read all notes of a common tag.
    notes = notes.where(isTagged(ownerId, path))
  }
  return notes
}

/** Returns a page of notes, pinned ones first, each group newest first. */
export async function listNotes(database: Database, ownerId: string, filter: Filter): Promise<NoteListPage> {
  const { limit, sortBy = 'createdAt' } = filter
  const last = filter.cursor === undefined ? undefined : readCursor(filter.cursor)
  const since = last?.since ?? now()
  // Sorts by the pin state when the first page was loaded. Otherwise a note that is pinned in the meantime would be
  // skipped or repeated on later pages.
  const wasPinned = sql<0 | 1>`(CASE
    WHEN max(pinnedAt, unpinnedAt) <= ${since} THEN isTop
    WHEN min(pinnedAt, unpinnedAt) <= ${since} THEN NOT isTop
    ELSE unpinnedAt < pinnedAt END)`

  function read(pinned: boolean, length: number) {
    const group = filtered(database, ownerId, filter)
      .select(['id', `${sortBy} as time`, wasPinned.as('pinned')])
      .where(wasPinned, '=', pinned ? 1 : 0)
      .orderBy(sortBy, 'desc')
      .orderBy('id', 'desc')
      .limit(length)
    if (last?.pinned !== pinned) return group.execute()
    return group
      .where(({ eb, refTuple, tuple }) => eb(refTuple(sortBy, 'id'), '<', tuple(last.time, last.id)))
      .execute()
  }

  // Fetches one extra row to detect a next page.
  const found = last?.pinned === false ? [] : await read(true, limit + 1)
  if (found.length <= limit) found.push(...(await read(false, limit + 1 - found.length)))
  const page = await shortenPage(database, found.slice(0, limit))
  const end = page.at(-1)
  const items = await readNotes(
    database,
    ownerId,
    page.map(({ id }) => id),
  )
  if (!end || found.length === page.length) return { items }
  return { items, nextCursor: writeCursor({ ...end, since, pinned: end.pinned === 1 }) }
}
