import type { z } from 'zod'
import type { AppRecordPage, SearchedDocument } from '../../src/contracts/apps/appRecord.ts'
import type { searchInputs } from '../../src/contracts/notes/searchInputs.ts'
import type { Database } from '../database/openDatabase.ts'
import { searchNotes, writeSearchCursor } from '../notes/searchNotes.ts'
import { searchAppRecords } from './appRecords.ts'
import { readCursor, writeCursor } from './pageCursor.ts'

/** Finds notes and records of Apps that contain all words of the query, last updated first. */
export async function searchEverything(
  database: Database,
  ownerId: string,
  { sources, ...search }: z.output<typeof searchInputs.unified>,
): Promise<AppRecordPage<SearchedDocument>> {
  const { query, cursor, limit } = search
  const pages = await Promise.all([
    sources.includes('APP_ENTITY') ? searchAppRecords(database, ownerId, search) : { items: [] },
    sources.includes('NOTE') ? findNotes(database, ownerId, { query, cursor, limit }) : { items: [] },
  ])
  const found = pages.flatMap((page): SearchedDocument[] => page.items).sort(byTime)
  // Long notes end their page early, and what it lacks comes before older records.
  const ends = pages.flatMap((page) => ('nextCursor' in page && page.items.at(-1)) || [])
  const items = found.filter((item) => ends.every((end) => byTime(item, end) <= 0)).slice(0, limit)
  const end = items.at(-1)
  const isLastPage = found.length === items.length && ends.length === 0
  if (!end || isLastPage) return { items }
  return { items, nextCursor: writeCursor({ time: end.updatedAt.getTime(), id: end.documentId }) }
}

/** As the database sorts each of them. */
const byTime = (one: SearchedDocument, other: SearchedDocument) =>
  other.updatedAt.getTime() - one.updatedAt.getTime() || (one.documentId < other.documentId ? 1 : -1)

async function findNotes(
  database: Database,
  ownerId: string,
  { query, cursor, limit }: Pick<z.output<typeof searchInputs.unified>, 'query' | 'cursor' | 'limit'>,
): Promise<AppRecordPage<SearchedDocument>> {
  const position = cursor && writeSearchCursor({ ...readCursor(cursor), rank: 0 })
  const search = { query, limit, cursor: position, isByTime: true }
  const { items, ...rest } = await searchNotes(database, ownerId, search)
  return {
    items: items.map(({ id, title, content, updatedAt }) => ({
      source: 'NOTE',
      documentId: id,
      sourceId: id,
      title: title ?? '',
      content: { text: content },
      updatedAt: new Date(updatedAt),
    })),
    ...rest,
  }
}
