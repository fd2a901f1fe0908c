import { addDays, type Day, startOfWeek } from 'date-fns'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { formatDate } from '../../texts/dates/formatDate.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { parseLocalTime } from '../../texts/dates/parseLocalTime.ts'
import { isChinese } from '../../texts/language.ts'
import { shownLanguage } from '../../texts/shownLanguage.ts'
import { hasPrefix } from '../list/useStableList.ts'

export type Grouping = 'day' | 'week'

/** The notes of a day or week. */
interface NoteGroup {
  /** Its first day, as "YYYY-MM-DD". */
  key: string
  notes: LegacyNote[]
}

interface GroupingOptions {
  grouping: Grouping
  /** The time by which the list is sorted. */
  sortField: 'createdAt' | 'updatedAt'
  /** The first day of the week, 0 for Sunday. */
  weekStartsOn?: Day
}

/** Groups notes by day or week, the newest first. Pinned ones come first in their own group. */
export function groupNotes(notes: readonly LegacyNote[], options: GroupingOptions): NoteGroup[] {
  const { grouping, sortField, weekStartsOn } = options
  const timeOf = ({ [sortField]: time }: LegacyNote) =>
    (time instanceof Date ? time : new Date(time)).getTime()
  const length = grouping === 'day' ? 1 : 7
  // Most notes belong to the same group as the previous one. So do those without a valid time.
  let last = { from: 0, to: 0 }
  function startOf(note: LegacyNote) {
    const time = timeOf(note)
    if (time < last.from || time >= last.to) {
      const first = grouping === 'day' ? midnight(new Date(time)) : startOfWeek(time, { weekStartsOn })
      last = { from: first.getTime(), to: midnight(first, length).getTime() }
    }
    return last.from
  }
  return [...Map.groupBy(notes, startOf)]
    .sort(([a], [b]) => b - a)
    .map(([start, found]) => ({
      key: dayKey(new Date(start)),
      notes: found.sort((a, b) => Number(b.isTop) - Number(a.isTop) || timeOf(b) - timeOf(a)),
    }))
}

/**
 * Leaves out the days at the end with only pinned notes. Those load first, however old they are: further pages would be
 * inserted above their reader, who stays at the end and so loads the next one.
 */
export const reachedGroups = <Group extends NoteGroup>(groups: readonly Group[]): readonly Group[] =>
  groups.slice(0, groups.findLastIndex(({ notes }) => notes.at(-1)?.isTop === false) + 1)

/** Returns `groupNotes` for a list that changes. When notes are appended, it reuses the groups before them. */
export function memoizeGroups(options: GroupingOptions, labelOf: (key: string) => string) {
  let lastNotes: readonly LegacyNote[] = []
  let groups: readonly LabelledGroup[] = []
  return (notes: readonly LegacyNote[]) => {
    if (!hasPrefix(notes, lastNotes)) [lastNotes, groups] = [[], []]
    const added = notes.slice(lastNotes.length)
    const [newest] = lastNotes.length > 0 ? groupNotes(added, options) : []
    const reused = newest
      ? groups.slice(0, groups.findLastIndex((group) => isAfter(group, newest)) + 1)
      : groups
    const regrouped = [...groups.slice(reused.length).flatMap((group) => group.notes), ...added]
    lastNotes = notes
    groups = [...reused, ...groupNotes(regrouped, options).map((group) => new LabelledGroup(group, labelOf))]
    return groups
  }
}

/** Formats its label lazily: of thousands of groups, a few are visible. */
class LabelledGroup implements NoteGroup {
  readonly key: string
  readonly notes: LegacyNote[]
  readonly #labelOf: (key: string) => string
  #cached: { label: string; today: string } | undefined

  constructor({ key, notes }: NoteGroup, labelOf: (key: string) => string) {
    this.key = key
    this.notes = notes
    this.#labelOf = labelOf
  }

  get label() {
    // At midnight, or in another time zone, "today" becomes "yesterday".
    const today = dayKey(new Date())
    if (this.#cached?.today !== today) this.#cached = { label: this.#labelOf(this.key), today }
    return this.#cached.label
  }
}

const isAfter = (group: NoteGroup, other: NoteGroup) => dayOf(group.key) > dayOf(other.key)

/** The heading of a group: relative where possible, else its date. */
export function groupLabel(key: string, grouping: Grouping, t: (key: string) => string): string {
  const first = dayOf(key)
  const isInChinese = isChinese(shownLanguage())
  if (grouping === 'week') {
    const last = addDays(first, 6)
    return isInChinese
      ? `${formatDate(first, 'YYYY年 M月D日')} – ${formatDate(last, 'M月D日')}`
      : `${formatDay(first, 'longDay')} – ${formatDay(last, 'dayOfYear')}`
  }
  const today = new Date()
  if (key === dayKey(today)) return t('today')
  if (key === dayKey(addDays(today, -1))) return t('yesterday')
  return isInChinese ? formatDate(first, 'YYYY年 M月D日 dddd') : formatDay(first, 'fullDay')
}

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** The local date as "YYYY-MM-DD". Written by hand: for thousands of notes, date-fns would take a second. */
const dayKey = (date: Date) =>
  `${String(date.getFullYear()).padStart(4, '0')}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`

/** The local midnight at which a key's day begins. */
export const dayOf = (key: string) => parseLocalTime(`${key}T00:00`)

function midnight(date: Date, daysLater = 0): Date {
  // Not from year, month and day: the constructor takes the year 24 for 1924.
  const day = new Date(date)
  day.setDate(day.getDate() + daysLater)
  day.setHours(0, 0, 0, 0)
  return day
}
