import { shownLanguage } from '../shownLanguage.ts'
import { formatDate } from './formatDate.ts'
import { formatDay } from './formatDay.ts'

const forms = {
  day: ['YYYY-MM-DD', 'digits'],
  time: ['YYYY-MM-DD HH:mm', 'digitsAndTime'],
  'day of year': ['MM-DD', 'shortDigits'],
  month: ['YYYY-MM', 'monthOfYear'],
} as const

/** "2026-12-28" in English, whose readers disagree on the order of digits, and in Chinese. Elsewhere as usual: "28.12.2026". */
export function formatDigits(date: Date, part?: 'time' | 'day of year' | 'month'): string {
  if (Number.isNaN(date.getTime())) return ''
  const [pattern, style] = forms[part ?? 'day']
  return /^(en|zh|kab)/.test(shownLanguage()) ? formatDate(date, pattern) : formatDay(date, style)
}
