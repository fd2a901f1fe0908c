import { formatDay } from '../../texts/dates/formatDay.ts'
import { georgian } from '../../texts/dates/georgian.ts'
import { intlLanguages, shownLanguage } from '../../texts/shownLanguage.ts'

/** How long ago a comment was written, or its day. */
export function formatCommentTime(date: Date, now = Date.now()): string {
  const minutes = Math.max(0, Math.floor((now - date.getTime()) / 60_000))
  const hours = Math.floor(minutes / 60)
  if (minutes < 60) return short(minutes, 'minute')
  if (hours < 24) return short(hours, 'hour')
  return hours < 48 ? short(1, 'day') : formatDay(date, 'digits')
}

/** "5m" in English. Single letters are unusual in most other languages, which say "5 Min." and "now". */
function short(count: number, unit: 'minute' | 'hour' | 'day'): string {
  const language = shownLanguage()
  if (language === 'ka' && georgian) return georgian.formatGeorgianSpan(count, unit)
  if (count === 0 && language !== 'en')
    return new Intl.RelativeTimeFormat(intlLanguages(), { numeric: 'auto' }).format(0, 'second')
  const unitDisplay = language === 'en' ? 'narrow' : unit === 'day' ? 'long' : 'short'
  return new Intl.NumberFormat(intlLanguages(), { style: 'unit', unit, unitDisplay }).format(count)
}
