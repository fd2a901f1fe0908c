import { formatNearDay } from '../../texts/dates/formatNearDay.ts'
import { parseDay } from '../../texts/dates/parseDay.ts'

/** The day of a date, near ones by name. What is no date comes back as it is. */
export function formatSuggestionDay(text: string, now = new Date()): string {
  const day = parseDay(text)
  return day ? formatNearDay(day, now) : text
}
