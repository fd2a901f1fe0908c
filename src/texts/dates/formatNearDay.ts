import { translations } from '../translations.ts'
import { formatDay } from './formatDay.ts'

const day = 24 * 60 * 60 * 1000
const names = new Map([
  [-1, 'yesterday'],
  [0, 'today'],
  [1, 'tomorrow'],
])

/** Formats a date as "Today", "Yesterday", "Tomorrow" or the full date. */
export function formatNearDay(date: Date, now = new Date()): string {
  const midnight = (time: Date) => new Date(time).setHours(0, 0, 0, 0)
  // Rounded, since a day with a daylight saving change has 23 or 25 hours.
  const name = names.get(Math.round((midnight(date) - midnight(now)) / day))
  return name ? translations.t(name) : formatDay(date, 'longDay')
}
