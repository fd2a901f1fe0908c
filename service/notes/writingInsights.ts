import type { WritingInsights } from '../../src/contracts/notes/analytics.ts'
import type { localTime } from './localTime.ts'

interface WrittenNote {
  createdAt: number
  words: number
}

const day = 24 * 60 * 60 * 1000
/** No date is further from 1970, before or after it. */
const mostTime = 8.64e15

export function writingInsights(
  notes: WrittenNote[],
  now: number,
  { toLocal }: ReturnType<typeof localTime>,
): WritingInsights {
  const today = Math.floor(toLocal(now) / day)
  const countByDay = new Map<number, number>()
  const byMonth = new Map(lastMonths(today * day).map((month) => [month, { month, notes: 0, words: 0 }]))
  const weekday = Array<number>(7).fill(0)
  const hourly = Array<number>(24).fill(0)

  for (const { createdAt, words } of notes) {
    // People can date a note with the first or last day that there is.
    const time = new Date(Math.max(-mostTime, Math.min(toLocal(createdAt), mostTime)))
    const index = Math.floor(time.getTime() / day)
    countByDay.set(index, (countByDay.get(index) ?? 0) + 1)
    weekday[time.getUTCDay()] = (weekday[time.getUTCDay()] ?? 0) + 1
    hourly[time.getUTCHours()] = (hourly[time.getUTCHours()] ?? 0) + 1
    const month = byMonth.get(time.toISOString().slice(0, 7))
    if (month) {
      month.notes += 1
      month.words += words
    }
  }

  const activeDays = [...countByDay.keys()].sort((a, b) => a - b)
  const yearAgo = new Date(today * day)
  yearAgo.setUTCFullYear(yearAgo.getUTCFullYear() - 1)
  return {
    streak: { ...streaks(activeDays, today), totalActiveDays: activeDays.length },
    totals: { notes: notes.length },
    yearHeatmap: activeDays
      .filter((index) => index * day >= yearAgo.getTime() && index <= today)
      .map((index) => [new Date(index * day).toISOString().slice(0, 10), countByDay.get(index) ?? 0]),
    monthlyTrend: [...byMonth.values()],
    weekday,
    hourly,
  }
}

/** The current streak ends after a full day without notes. */
function streaks(activeDays: number[], today: number) {
  let current = 0
  let longest = 0
  let length = 0
  for (const [index, active] of activeDays.entries()) {
    length = activeDays[index - 1] === active - 1 ? length + 1 : 1
    longest = Math.max(longest, length)
    if (active === today || active === today - 1) current = length
  }
  return { current, longest }
}

/** Returns the last twelve months, oldest first. */
function lastMonths(time: number): string[] {
  const date = new Date(time)
  return Array.from({ length: 12 }, (_, index) =>
    new Date(Date.UTC(date.getUTCFullYear(), date.getUTCMonth() - 11 + index)).toISOString().slice(0, 7),
  )
}
