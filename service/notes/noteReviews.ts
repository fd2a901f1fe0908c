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
/** A note can have any date, and each year makes the search longer. */
const mostYears = 100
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
  const startOf = (daysAgo: number, yearsAgo = 0) => {
    const date = new Date(localToday - daysAgo * day)
    return fromLocal(date.setUTCFullYear(date.getUTCFullYear() - yearsAgo))
  }
  const today = startOf(0)
  const { oldest } = await liveNotes(database, ownerId)
    .clearSelect()
    .select((eb) => eb.fn.min('createdAt').as('oldest'))
    .executeTakeFirstOrThrow()
  const yearCount = Math.min(Math.ceil((now - (oldest ?? now)) / (365 * day)), mostYears)
  const earlierYears = Array.from({ length: Math.max(yearCount, 0) }, (_, index) => index + 1)
  const due = await liveNotes(database, ownerId)
    .where(({ eb, or }) => {
      const between = (start: number, end: number) => eb.between('createdAt', start, end - 1)
      return or([
        ...reviewDays.map((days) => between(startOf(days), startOf(days - 1))),
        // Up to tomorrow's date in that year: notes of 29 February come back on the 28th if there is no 29th.
        ...earlierYears.map((years) => between(startOf(0, years), startOf(-1, years))),
      ])
    })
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
