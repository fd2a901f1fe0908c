import { randomUUID } from 'node:crypto'
import { sql } from 'kysely'
import type { z } from 'zod'
import type { NoteListPage } from '../../src/contracts/notes/note.ts'
import type { searchInputs } from '../../src/contracts/notes/searchInputs.ts'
import { searchable } from '../../src/contracts/searchable.ts'
import { now } from '../database/clock.ts'
import type { Database } from '../database/openDatabase.ts'
import { readCursor, writeCursor } from './listPosition.ts'
import { readNotes } from './readNotes.ts'
import { shortenPage } from './shortenPage.ts'

/** The unique words of a query, as JSON. */
export const wordsOf = (query: string) =>
  JSON.stringify([...new Set(searchable(query).split(/\s+/).filter(Boolean))])

/**
 * Whether a text contains all words: that of a note, unless another is given. A search for many words may end early, but one for
 * up to five is always answered, however many notes there are, and however slow the machine is.
 */
export const holdsWords = (words: string, text = sql`searchText`) =>
  sql<0 | 1>`NOT EXISTS (
    SELECT 1 FROM json_each(${words}) WHERE (key > 4 AND requireTime(${randomUUID()})) OR instr(${text}, value) = 0
  )`

/** Whether a search by visitors matches a post. Ignores comments and front matter. */
export const isFoundByVisitors = (query: string) =>
  sql<
    0 | 1
  >`(SELECT ${holdsWords(wordsOf(query), sql`ifnull(shownText, searchText)`)} FROM noteIndex WHERE noteId = note.id)`

/** Finds notes that contain all words of the query, last updated first. Excludes the trash. */
export async function searchNotes(
  database: Database,
  ownerId: string,
  { query, type, cursor, limit }: z.output<typeof searchInputs.notes>,
): Promise<NoteListPage> {
  const words = wordsOf(query)
  if (words === '[]') return { items: [] }

  let notes = database
    .selectFrom('note')
    .innerJoin('noteIndex', 'noteIndex.noteId', 'note.id')
    .select(['id', 'updatedAt as time'])
    .where('ownerId', '=', ownerId)
    .where('shelf', '!=', 'trash')
    .where(holdsWords(words), '=', 1)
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

  // Fetches one extra row to detect a next page.
  const found = await notes.execute()
  const page = await shortenPage(database, found.slice(0, limit))
  const items = await readNotes(
    database,
    ownerId,
    page.map(({ id }) => id),
  )
  const end = page.at(-1)
  if (!end || found.length === page.length) return { items }
  return { items, nextCursor: writeCursor({ ...end, since: now(), pinned: false }) }
}
