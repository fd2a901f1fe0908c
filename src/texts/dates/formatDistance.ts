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

const minute = 60_000

/** Formats a time relative to now, such as "3 hours ago". */
export function formatDistance(date: Date): string {
  const now = Date.now()
  // A link for 7 days has some seconds less by the time it is shown. What was written just now is not "in 5 seconds",
  // though the device's clock may be slow.
  const time = date.getTime() > now + minute ? date.getTime() + minute : Math.min(date.getTime(), now)
  if (shownLanguage() === 'ka' && georgian) return georgian.formatGeorgianDistance(new Date(time))
  const seconds = (time - now) / 1000
  const [unit, length] = units.find(([, length]) => Math.abs(seconds) >= length) ?? units[5]
  // "Now" in place of "0 seconds ago". Of days, "yesterday" would be wrong for what is 30 hours old.
  const numeric = unit === 'second' ? 'auto' : 'always'
  // "59 minutes ago" until the hour is over.
  const count = Math.trunc(seconds / length)
  return new Intl.RelativeTimeFormat(intlLanguages(), { numeric }).format(count, unit)
}
