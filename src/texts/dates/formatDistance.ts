import { intlLanguages, shownLanguage } from '../shownLanguage.ts'
import { georgian } from './georgian.ts'

const units = [
  ['year', 365 * 24 * 60 * 60],
  ['month', 30 * 24 * 60 * 60],
  ['day', 24 * 60 * 60],
  ['hour', 60 * 60],
  ['minute', 60],
  ['second', 1],
] as const

/** Formats a time relative to now, such as "3 hours ago". */
export function formatDistance(date: Date): string {
  if (shownLanguage() === 'ka' && georgian) return georgian.formatGeorgianDistance(date)
  const seconds = (date.getTime() - Date.now()) / 1000
  const [unit, length] = units.find(([, length]) => Math.abs(seconds) >= length) ?? units[5]
  // "Now" in place of "0 seconds ago". Of days, "yesterday" would be wrong for what is 30 hours old.
  const numeric = unit === 'second' ? 'auto' : 'always'
  // "59 minutes ago" until the hour is over.
  const count = seconds < 0 ? Math.ceil(seconds / length) : Math.round(seconds / length)
  return new Intl.RelativeTimeFormat(intlLanguages(), { numeric }).format(count, unit)
}
