import type { Time } from '../../contracts/notes/note.ts'
import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { dateLocale } from './dateLocale.ts'
import { formatDate } from './formatDate.ts'

const units = [
  ['year', 365 * 24 * 60 * 60],
  ['month', 30 * 24 * 60 * 60],
  ['day', 24 * 60 * 60],
  ['hour', 60 * 60],
  ['minute', 60],
  ['second', 1],
] as const

/** Formats a time relative to now, such as "3 hours ago". */
function formatRelative(date: Date): string {
  const seconds = (date.getTime() - Date.now()) / 1000
  const [unit, length] = units.find(([, length]) => Math.abs(seconds) >= length) ?? units[5]
  return new Intl.RelativeTimeFormat(dateLocale.get().language).format(Math.round(seconds / length), unit)
}

/** Formats a time as in the user's settings. Returns an empty string without a valid time. */
export function formatTime(
  time: Time | null | undefined,
  { timeFormat }: Pick<UserConfig, 'timeFormat'> = {},
): string {
  const date = new Date(time || Number.NaN)
  if (Number.isNaN(date.getTime())) return ''
  if (timeFormat === 'relative') return formatRelative(date)
  return formatDate(date, typeof timeFormat === 'string' && timeFormat ? timeFormat : 'YYYY-MM-DD HH:mm:ss')
}
