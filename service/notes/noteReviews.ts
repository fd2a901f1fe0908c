import { sql } from 'kysely'
import type { z } from 'zod'
import type { Note } from '../../src/contracts/notes/note.ts'
import type { reviewInputs } from '../../src/contracts/notes/reviewInputs.ts'
import type { Database } from '../database/openDatabase.ts'
import { localTime } from './localTime.ts'
import { readNotes, requireNote } from './readNotes.ts'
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
  place: z.output<typeof reviewInputs.daily>,
): Promise<Note[]> {
  const { toLocal, fromLocal } = localTime(place)
  const now = Date.now()
  const localToday = Math.floor(toLocal(now) / day) * day
  const startOf = (daysAgo: number) => fromLocal(localToday - daysAgo * day)
  const today = startOf(0)
  const dayOfYear = new Date(localToday).toISOString().slice(5, 10)
  const isFromEarlierYear = sql<boolean>`createdAt < ${today}
    AND strftime('%m-%d', (createdAt + ${toLocal(now) - now}) / 1000, 'unixepoch') = ${dayOfYear}`
  const due = await liveNotes(database, ownerId)
    .where(({ eb, or }) =>
      or([
        isFromEarlierYear,
        ...reviewDays.map((days) => eb.between('createdAt', startOf(days), startOf(days - 1) - 1)),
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
  await requireNote(database, ownerId, noteId)
  const reviewedAt = Date.now()
  await database
    .insertInto('noteReview')
    .values({ noteId, reviewedAt })
    .onConflict((conflict) => conflict.column('noteId').doUpdateSet({ reviewedAt }))
    .execute()
}
