import { type Locale, startOfWeek } from 'date-fns'
import type { LegacyNote } from '../../contracts/legacyNote.ts'

export type Grouping = 'day' | 'week'

/** The notes of a day or week. */
export interface NoteGroup {
  /** Its first day, as "YYYY-MM-DD". */
  key: string
  notes: LegacyNote[]
}

export interface GroupingOptions {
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

const midnight = (date: Date, daysLater = 0) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater)

/** Groups notes by day or week, the newest first. Pinned ones stand at the head of their own group. */
export function groupNotes(notes: readonly LegacyNote[], options: GroupingOptions): NoteGroup[] {
  const { grouping, sortField, locale } = options
  const timeOf = ({ [sortField]: time }: LegacyNote) =>
    (time instanceof Date ? time : new Date(time)).getTime()
  const length = grouping === 'day' ? 1 : 7
  // Most notes belong to the group of the one before them.
  let last = { key: '', from: 0, to: 0 }
  function keyOf(note: LegacyNote) {
    const time = timeOf(note)
    if (time >= last.from && time < last.to) return last.key
    const first = grouping === 'day' ? midnight(new Date(time)) : startOfWeek(time, { locale })
    last = { key: dayKey(first), from: first.getTime(), to: midnight(first, length).getTime() }
    return last.key
  }
  return [...Map.groupBy(notes, keyOf)]
    .sort(([a], [b]) => (a < b ? 1 : -1))
    .map(([key, found]) => ({
      key,
      notes: found.sort((a, b) => Number(b.isTop) - Number(a.isTop) || timeOf(b) - timeOf(a)),
    }))
}
