import { formatDistanceToNowStrict, isValid } from 'date-fns'
import type { Time } from '../../contracts/note.ts'
import type { UserConfig } from '../../contracts/userConfig.ts'
import { dateLocale } from './dateLocale.ts'
import { formatDate } from './formatDate.ts'

/** A time as the user's settings want it. Empty without a time. */
export function formatTime(
  time: Time | null | undefined,
  { timeFormat }: Pick<UserConfig, 'timeFormat'> = {},
): string {
  const date = new Date(time || Number.NaN)
  if (!isValid(date)) return ''
  if (timeFormat === 'relative') {
    return formatDistanceToNowStrict(date, { addSuffix: true, locale: dateLocale.get() })
  }
  return formatDate(date, typeof timeFormat === 'string' && timeFormat ? timeFormat : 'YYYY-MM-DD HH:mm:ss')
}
