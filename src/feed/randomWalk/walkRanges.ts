import { endOfDay, startOfDay, subDays, subMonths, subYears } from 'date-fns'
import type { Note } from '../../contracts/notes/note.ts'

interface WalkRange {
  /** Translation keys. */
  label: string
  shortLabel: string
  /** From when to when the notes were created. Missing for all notes, of which "auto" chooses later. */
  window?: (now: Date) => { createdFrom: Date; createdTo: Date }
}

const until = (startOf: (now: Date) => Date) => (now: Date) => ({ createdFrom: startOf(now), createdTo: now })

/** In the order of the menu. */
const ranges = {
  auto: { label: 'automatic-range', shortLabel: 'today' },
  today: { label: 'today', shortLabel: 'today', window: until(startOfDay) },
  week: { label: '1-week', shortLabel: '1-week', window: until((now) => startOfDay(subDays(now, 6))) },
  all: { label: 'all-time', shortLabel: 'all' },
  month: { label: 'last-month', shortLabel: 'one-month', window: until((now) => subMonths(now, 1)) },
  quarter: {
    label: 'last-three-months',
    shortLabel: 'three-months',
    window: until((now) => subMonths(now, 3)),
  },
  year: { label: 'last-year', shortLabel: 'one-year', window: until((now) => subYears(now, 1)) },
  reunion: {
    label: 'this-day-last-year',
    shortLabel: 'reunion',
    window(now) {
      const day = subYears(now, 1)
      return { createdFrom: startOfDay(day), createdTo: endOfDay(day) }
    },
  },
} satisfies Record<string, WalkRange>

export type WalkRangeId = keyof typeof ranges

const isRangeId = (id: string): id is WalkRangeId => id in ranges

export const walkRanges: readonly (WalkRange & { id: WalkRangeId })[] = Object.keys(ranges)
  .filter(isRangeId)
  .map((id) => ({ id, ...ranges[id] }))

export const walkRange = (id: WalkRangeId): WalkRange => ranges[id]

export const walkRangeWindow = (id: WalkRangeId, now = new Date()) => walkRange(id).window?.(now)

/** What "auto" deals: today's notes, else those of the last week or month, else the newest of all. */
export function pickAutoRange(
  notes: readonly Note[],
  now = new Date(),
): { range: WalkRangeId; notes: Note[] } {
  const kept = notes.filter(({ trashed }) => !trashed)
  const since = (days: number) => {
    const start = subDays(startOfDay(now), days)
    return kept.filter(({ createdAt }) => new Date(createdAt) >= start)
  }
  const spans = [
    ['today', 0],
    ['week', 6],
    ['month', 30],
  ] as const
  for (const [range, days] of spans) {
    const found = since(days)
    if (found.length > 0) return { range, notes: found }
  }
  const newestFirst = kept.sort((a, b) => new Date(b.createdAt).getTime() - new Date(a.createdAt).getTime())
  return { range: 'all', notes: newestFirst.slice(0, 1) }
}

export function shuffleNotes<Item>(notes: readonly Item[]): Item[] {
  const shuffled = [...notes]
  for (let last = shuffled.length - 1; last > 0; last--) {
    const chosen = Math.floor(Math.random() * (last + 1))
    const swap = shuffled.splice(chosen, 1, ...shuffled.slice(last, last + 1))
    shuffled.splice(last, 1, ...swap)
  }
  return shuffled
}
