import { addDays } from 'date-fns'
import { formatDate } from '../../stores/time/formatDate.ts'
import { dayKey, dayOf, type Grouping } from './groupNotes.ts'

const wholeDay = 'YYYY年 M月D日'

/** What a group of notes is called, in words of the client's language where it has some. */
export function groupLabel(key: string, grouping: Grouping, t: (key: string) => string): string {
  const first = dayOf(key)
  if (grouping === 'week') {
    return `${formatDate(first, wholeDay)} – ${formatDate(addDays(first, 6), 'M月D日')}`
  }
  const today = new Date()
  if (key === dayKey(today)) return t('today')
  if (key === dayKey(addDays(today, -1))) return t('yesterday')
  return formatDate(first, `${wholeDay} dddd`)
}
