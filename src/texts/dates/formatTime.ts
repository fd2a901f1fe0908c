import type { Time } from '../../contracts/notes/note.ts'
import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { formatDate } from './formatDate.ts'
import { formatDigits } from './formatDigits.ts'
import { formatDistance } from './formatDistance.ts'

/** Formats a time as in the user's settings. Returns an empty string without a valid time. */
export function formatTime(
  time: Time | null | undefined,
  { timeFormat }: Pick<UserConfig, 'timeFormat'> = {},
): string {
  const date = new Date(time || Number.NaN)
  if (Number.isNaN(date.getTime())) return ''
  if (timeFormat === 'relative') return formatDistance(date)
  if (timeFormat === 'YYYY-MM-DD') return formatDigits(date)
  return formatDate(date, typeof timeFormat === 'string' && timeFormat ? timeFormat : 'YYYY-MM-DD HH:mm:ss')
}
