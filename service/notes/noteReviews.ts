import { type RawBuilder, sql } from 'kysely'
import type { z } from 'zod'
import type { Note } from '../../src/contracts/notes/note.ts'
import type { reviewInputs } from '../../src/contracts/notes/reviewInputs.ts'
import type { Database } from '../database/openDatabase.ts'
import { noSuchNote, readNotes } from './readNotes.ts'
import { shortenPage } from './shortenPage.ts'

const day = 24 * 60 * 60 * 1000
/** Days after which a note is due for review. */
const reviewDays = [1, 7, 30, 90, 180, 365]
const longestList = 50

const liveNotes = (database: Database, ownerId: string) =>
  database.selectFrom('note').select('id').where('ownerId', '=', ownerId).where('shelf', '=', 'notes')

/** Notes due today, or written on this day in an earlier year, and not reviewed yet. Days are those of the user's time zone. */
export async function readDailyReview(
  database: Database,
  ownerId: string,
  tzOffsetMinutes: number,
): Promise<Note[]> {
  const offset = tzOffsetMinutes * 60 * 1000
  const today = Math.floor((Date.now() + offset) / day) * day - offset
  const dayOfYear = (time: RawBuilder<number>) =>
    sql`strftime('%m-%d', (${time} + ${offset}) / 1000, 'unixepoch')`
  const isFromEarlierYear = sql<boolean>`createdAt < ${today} AND ${dayOfYear(sql`createdAt`)} = ${dayOfYear(sql`${today}`)}`
  const due = await liveNotes(database, ownerId)
    .where(({ eb, or }) =>
      or([
        isFromEarlierYear,
        ...reviewDays.map((days) =>
          eb.between('createdAt', today - days * day, today - (days - 1) * day - 1),
        ),
      ]),
    )
    .where(
      sql<boolean>`NOT EXISTS (SELECT 1 FROM noteReview WHERE noteId = note.id AND reviewedAt >= ${today})`,
    )
    .orderBy('createdAt', 'desc')
    .limit(longestList)
    .execute()
  return readSome(database, ownerId, due)
}

export async function readRandomReview(
  database: Database,
  ownerId: string,
  { limit, createdFrom, createdTo }: z.output<typeof reviewInputs.random>,
): Promise<Note[]> {
  let notes = liveNotes(database, ownerId)
  if (createdFrom) notes = notes.where('createdAt', '>=', createdFrom.getTime())
  if (createdTo) notes = notes.where('createdAt', '<=', createdTo.getTime())
  const sample = await notes.orderBy(sql`random()`).limit(limit).execute()
  return readSome(database, ownerId, sample)
}

async function readSome(database: Database, ownerId: string, found: { id: string }[]): Promise<Note[]> {
  const notes = await shortenPage(database, found)
  return readNotes(
    database,
    ownerId,
    notes.map(({ id }) => id),
  )
}

/** Doesn't change the note's times, version or history. */
export async function markReviewed(database: Database, ownerId: string, noteId: string): Promise<void> {
  const note = await database
    .selectFrom('note')
    .select('id')
    .where('ownerId', '=', ownerId)
    .where('id', '=', noteId)
    .executeTakeFirst()
  if (!note) throw noSuchNote()
  const reviewedAt = Date.now()
  await database
    .insertInto('noteReview')
    .values({ noteId, reviewedAt })
    .onConflict((conflict) => conflict.column('noteId').doUpdateSet({ reviewedAt }))
    .execute()
}
