import { formatDay } from '../../texts/dates/formatDay.ts'
import { intlLanguages } from '../../texts/shownLanguage.ts'

/** How long ago a comment was written, or its day. */
export function formatCommentTime(date: Date, now = Date.now()): string {
  const minutes = Math.max(0, Math.floor((now - date.getTime()) / 60_000))
  const hours = Math.floor(minutes / 60)
  if (minutes < 60) return short(minutes, 'minute')
  if (hours < 24) return short(hours, 'hour')
  return hours < 48 ? short(1, 'day') : formatDay(date, 'digits')
}

const short = (count: number, unit: string) =>
  new Intl.NumberFormat(intlLanguages(), { style: 'unit', unit, unitDisplay: 'narrow' }).format(count)
