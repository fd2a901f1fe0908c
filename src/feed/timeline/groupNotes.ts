import { type Locale, startOfWeek } from 'date-fns'
import type { LegacyNote } from '../../startup/contracts/legacyNote.ts'

export type Grouping = 'day' | 'week'

/** The notes of a day or week. */
export interface NoteGroup {
  /** Its first day, as "YYYY-MM-DD". */
  key: string
  notes: LegacyNote[]
}

interface GroupingOptions {
  grouping: Grouping
  /** The time by which the list is ordered. */
  sortField: 'createdAt' | 'updatedAt'
  /** Says on which day weeks begin. */
  locale?: Locale
}

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** The day of a time where its reader is. Long lists ask for thousands: the date library would need a second. */
export const dayKey = (date: Date) =>
  `${String(date.getFullYear()).padStart(4, '0')}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`

/** The midnight with which a key's day begins. */
export const dayOf = (key: string) => new Date(`${key}T00:00`)

/** Groups notes by day or week, the newest first. Pinned ones stand at the head of their own group. */
export function groupNotes(notes: readonly LegacyNote[], options: GroupingOptions): NoteGroup[] {
  const { grouping, sortField, locale } = options
  const timeOf = (note: LegacyNote) => new Date(note[sortField]).getTime()
  const weeks = new Map<string, string>()
  function keyOf(note: LegacyNote) {
    const day = dayKey(new Date(note[sortField]))
    if (grouping === 'day') return day
    const week = weeks.get(day) ?? dayKey(startOfWeek(dayOf(day), { locale }))
    weeks.set(day, week)
    return week
  }
  return [...Map.groupBy(notes, keyOf)]
    .sort(([a], [b]) => (a < b ? 1 : -1))
    .map(([key, found]) => ({
      key,
      notes: found.sort((a, b) => Number(b.isTop) - Number(a.isTop) || timeOf(b) - timeOf(a)),
    }))
}
