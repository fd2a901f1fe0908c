import { intlLanguages } from '../shownLanguage.ts'
import { type DateStyle, formatDay } from './formatDay.ts'

const name = (style: DateStyle) => (date: Date) => formatDay(date, style)
const number = (read: (date: Date) => number, length: number) => (date: Date) =>
  String(read(date)).padStart(length, '0')

const hour12 = (date: Date) => date.getHours() % 12 || 12
const dayPeriod = (date: Date) =>
  new Intl.DateTimeFormat(intlLanguages(), { hour: 'numeric', hour12: true })
    .formatToParts(date)
    .find(({ type }) => type === 'dayPeriod')?.value ?? ''

const parts: Record<string, (date: Date) => string> = {
  YYYY: number((date) => date.getFullYear(), 4),
  YY: number((date) => date.getFullYear() % 100, 2),
  MMMM: name('month'),
  MMM: name('shortMonth'),
  MM: number((date) => date.getMonth() + 1, 2),
  M: number((date) => date.getMonth() + 1, 1),
  DD: number((date) => date.getDate(), 2),
  D: number((date) => date.getDate(), 1),
  dddd: name('weekday'),
  ddd: name('shortWeekday'),
  HH: number((date) => date.getHours(), 2),
  H: number((date) => date.getHours(), 1),
  hh: number(hour12, 2),
  h: number(hour12, 1),
  mm: number((date) => date.getMinutes(), 2),
  m: number((date) => date.getMinutes(), 1),
  ss: number((date) => date.getSeconds(), 2),
  s: number((date) => date.getSeconds(), 1),
  SSS: number((date) => date.getMilliseconds(), 3),
  A: dayPeriod,
  a: (date) => dayPeriod(date).toLowerCase(),
}

const tokens = new RegExp(`\\[([^\\]]*)\\]|${Object.keys(parts).join('|')}`, 'g')

/** Formats a date with a pattern such as "YYYY-MM-DD [at] HH:mm". An invalid one gives an empty string. */
export const formatDate = (date: Date, pattern: string): string =>
  Number.isNaN(date.getTime())
    ? ''
    : pattern.replace(tokens, (token, literal?: string) => literal ?? parts[token]?.(date) ?? '')
