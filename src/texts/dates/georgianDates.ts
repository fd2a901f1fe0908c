import { format } from 'date-fns/format'
import { formatDistanceStrict } from 'date-fns/formatDistanceStrict'
import { ka as locale } from 'date-fns/locale/ka'

export const formatGeorgian = (date: Date, pattern: string) => format(date, pattern, { locale })

/** Formats a time relative to now, such as "3 hours ago". */
export function formatGeorgianDistance(date: Date) {
  // "59 minutes ago" until the hour is over.
  return formatDistanceStrict(date, new Date(), { locale, addSuffix: true, roundingMethod: 'floor' })
}

const units = { minute: 'წთ', hour: 'სთ', day: 'დღე' }

/** Formats a short time that has passed, such as "5 min". */
export const formatGeorgianSpan = (count: number, unit: keyof typeof units) =>
  count === 0 ? 'ახლა' : `${count} ${units[unit]}`
