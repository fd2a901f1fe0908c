import { randomUUID } from 'node:crypto'
import { TRPCError } from '@trpc/server'
import { type RawBuilder, sql } from 'kysely'
import type { z } from 'zod'
import type { NoteListPage } from '../../src/contracts/notes/note.ts'
import type { searchInputs } from '../../src/contracts/notes/searchInputs.ts'
import { searchWords } from '../../src/contracts/searchable.ts'
import type { Database } from '../database/openDatabase.ts'
import { readNotes } from './readNotes.ts'
import { shortenPage } from './shortenPage.ts'

/** The unique words of a query, as JSON. */
export const wordsOf = (query: string) => JSON.stringify([...new Set(searchWords(query))])

/** Asks the slower function only for words with four digits. */
const lacksWord = (text: RawBuilder<unknown>) =>
  sql`instr(${text}, value) = 0 AND NOT (value GLOB '*[0-9]*[0-9]*[0-9]*[0-9]*' AND holdsFigure(${text}, value))`

/**
 * Whether a text contains all words: that of a note, unless another is given. A search for many words may end early, but one for
 * up to five is always answered, however many notes there are, and however slow the machine is.
 */
export const holdsWords = (words: string, text = sql`searchText`) =>
  sql<0 | 1>`NOT EXISTS (
    SELECT 1 FROM json_each(${words}) WHERE (key > 4 AND requireTime(${randomUUID()})) OR (${lacksWord(text)})
  )`

/** Whether a search by visitors matches a post. Ignores comments and front matter. */
export const isFoundByVisitors = (query: string) =>
  sql<
    0 | 1
  >`(SELECT ${holdsWords(wordsOf(query), sql`ifnull(shownText, searchText)`)} FROM noteIndex WHERE noteId = note.id)`

/** The last note of a page. */
interface SearchPosition {
  /** 0 if the best matches don't come first. */
  rank: number
  time: number
  id: string
}

export const writeSearchCursor = ({ rank, time, id }: SearchPosition): string => [rank, time, id].join('_')

function readSearchCursor(cursor: string): SearchPosition {
  const [, rank, time, id] = /^(\d)_(-?\d+)_(.+)$/.exec(cursor) ?? []
  if (!id) throw new TRPCError({ code: 'BAD_REQUEST', message: 'Load the list again from its beginning.' })
  return { rank: Number(rank), time: Number(time), id }
}

interface NoteSearch extends z.output<typeof searchInputs.notes> {
  /** Leaves out which notes match best. */
  isByTime?: boolean
}

/** Finds notes that contain all words of the query: the best matches first, then the last updated. Excludes the trash. */
export async function searchNotes(
  database: Database,
  ownerId: string,
  { query, type, cursor, limit, isByTime }: NoteSearch,
): Promise<NoteListPage> {
  const words = wordsOf(query)
  if (words === '[]') return { items: [] }

  const rank = isByTime ? sql<number>`0` : sql<number>`searchRank(substr(searchText, 1, 10000), ${words})`
  const last = cursor === undefined ? undefined : readSearchCursor(cursor)
  const behind = last
    ? sql<boolean>`(${rank}, updatedAt, id) < (${last.rank}, ${last.time}, ${last.id})`
    : sql<boolean>`true`
  let notes = database
    .selectFrom('note')
    .innerJoin('noteIndex', 'noteIndex.noteId', 'note.id')
    .select(['id', 'updatedAt as time', rank.as('rank')])
    .where('ownerId', '=', ownerId)
    .where('shelf', '!=', 'trash')
    .where(holdsWords(words), '=', 1)
    .where(behind)
    .orderBy('rank', 'desc')
    .orderBy('updatedAt', 'desc')
    .orderBy('id', 'desc')
    .limit(limit + 1)
  if (type) notes = notes.where('type', '=', type)

  // Fetches one extra row to detect a next page.
  const found = await notes.execute()
  const page = await shortenPage(database, found.slice(0, limit))
  const items = await readNotes(
    database,
    ownerId,
    page.map(({ id }) => id),
  )
  const end = page.at(-1)
  return !end || found.length === page.length ? { items } : { items, nextCursor: writeSearchCursor(end) }
}
