import type { MonthlyStats } from '../../src/contracts/notes/analytics.ts'
import type { Database } from '../database/openDatabase.ts'
import { localTime } from './localTime.ts'
import { writtenNotes } from './writtenNotes.ts'

const day = 24 * 60 * 60 * 1000
/** Other tags are counted as "Others". */
const namedTags = 9

export async function monthlyStats(
  database: Database,
  ownerId: string,
  { month, ...place }: { month: string; tzOffsetMinutes: number; timeZone?: string },
): Promise<MonthlyStats> {
  const { toLocal, fromLocal } = localTime(place)
  const [year = 0, number = 0] = month.split('-').map(Number)
  const from = fromLocal(Date.UTC(year, number - 1))
  const to = fromLocal(Date.UTC(year, number))
  const notes = await writtenNotes(database, ownerId)
    .where('note.createdAt', '>=', from)
    .where('note.createdAt', '<', to)
    .execute()
  const wordsByDay = new Map<number, number>()
  for (const { createdAt, words } of notes) {
    const index = Math.floor(toLocal(createdAt) / day)
    wordsByDay.set(index, (wordsByDay.get(index) ?? 0) + words)
  }

  const tags = await database
    .selectFrom('noteTag')
    .innerJoin('note', 'note.id', 'noteTag.noteId')
    .select(({ fn }) => ['path as tagName', fn.countAll<number>().as('count')])
    .where('noteTag.ownerId', '=', ownerId)
    // Excludes parents that the note doesn't name itself.
    .where('position', 'is not', null)
    .where('shelf', '!=', 'trash')
    .where('createdAt', '>=', from)
    .where('createdAt', '<', to)
    .groupBy('path')
    .orderBy('count', 'desc')
    .orderBy('path')
    .execute()
  const others = tags.slice(namedTags).reduce((sum, { count }) => sum + count, 0)
  return {
    noteCount: notes.length,
    totalWords: notes.reduce((sum, { words }) => sum + words, 0),
    maxDailyWords: Math.max(0, ...wordsByDay.values()),
    activeDays: wordsByDay.size,
    tagStats: [...tags.slice(0, namedTags), ...(others > 0 ? [{ tagName: 'Others', count: others }] : [])],
  }
}
