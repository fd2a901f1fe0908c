import { formatDay } from '../../texts/dates/formatDay.ts'
import { shownLanguage } from '../../texts/shownLanguage.ts'
import { formatDate } from './formatDate.ts'

/** "2026-12-28" in English, whose readers disagree on the order of digits, and in Chinese. Elsewhere as usual: "28.12.2026". */
export function formatDigits(date: Date, withTime?: 'time'): string {
  if (Number.isNaN(date.getTime())) return ''
  return /^(en|zh)/.test(shownLanguage())
    ? formatDate(date, withTime ? 'YYYY-MM-DD HH:mm' : 'YYYY-MM-DD')
    : formatDay(date, withTime ? 'digitsAndTime' : 'digits')
}
