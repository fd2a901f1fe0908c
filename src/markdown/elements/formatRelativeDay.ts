import { formatNearDay } from '../../texts/dates/formatNearDay.ts'

/** Formats an ISO date as "Today", "Yesterday", "Tomorrow" or the full date. Returns undefined for anything else. */
export function formatRelativeDay(value: string, now = new Date()): string | undefined {
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)$/.exec(value) ?? []
  const date = new Date(now)
  // Not in the constructor, which takes the year 24 for 1924.
  date.setFullYear(Number(year), Number(month) - 1, Number(day))
  return date.getDate() === Number(day) ? formatNearDay(date, now) : undefined
}
