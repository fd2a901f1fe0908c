import { intlLanguages, shownLanguage } from '../shownLanguage.ts'
import { georgian } from './georgian.ts'

/** For `Intl`, and as a Georgian pattern. */
const styles = {
  digits: [{ year: 'numeric', month: '2-digit', day: '2-digit' }, 'dd.MM.yyyy'],
  digitsAndTime: [
    { year: 'numeric', month: '2-digit', day: '2-digit', hour: '2-digit', minute: '2-digit' },
    'dd.MM.yyyy HH:mm',
  ],
  day: [{ dateStyle: 'medium' }, 'd MMM, y'],
  longDay: [{ dateStyle: 'long' }, 'd MMMM, y'],
  fullDay: [{ dateStyle: 'full' }, 'EEEE, d MMMM, y'],
  shortDigits: [{ month: '2-digit', day: '2-digit' }, 'dd.MM'],
  dayOfYear: [{ month: 'long', day: 'numeric' }, 'd MMMM'],
  dayAndTime: [{ dateStyle: 'medium', timeStyle: 'short' }, 'd MMM, y, HH:mm'],
  longDayAndTime: [{ dateStyle: 'long', timeStyle: 'short' }, 'd MMMM, y, HH:mm'],
  time: [{ timeStyle: 'medium' }, 'HH:mm:ss'],
  month: [{ month: 'long' }, 'LLLL'],
  shortMonth: [{ month: 'short' }, 'LLL'],
  monthOfYear: [{ month: 'long', year: 'numeric' }, 'LLLL, y'],
  weekday: [{ weekday: 'long' }, 'EEEE'],
  shortWeekday: [{ weekday: 'short' }, 'EEE'],
  narrowWeekday: [{ weekday: 'narrow' }, 'EEEEE'],
} satisfies Record<string, [Intl.DateTimeFormatOptions, string]>

export type DateStyle = keyof typeof styles

const formats = new Map<string, Intl.DateTimeFormat>()

/** Formats a date in the chosen language. */
export function formatDay(date: Date, style: DateStyle): string {
  const [options, pattern] = styles[style]
  const language = shownLanguage()
  if (language === 'ka' && georgian) return georgian.formatGeorgian(date, pattern)
  // Cached, because creating a format takes longer than rendering the rest of a card. A format keeps its time zone:
  // after a flight to the east, it would name the day before. Some zones differ in summer or winter only.
  const offsets = [0, 6].map((month) => new Date(2026, month).getTimezoneOffset())
  const key = `${language} ${style} ${offsets}`
  const format = formats.get(key) ?? new Intl.DateTimeFormat(intlLanguages(), options)
  formats.set(key, format)
  return format.format(date)
}
