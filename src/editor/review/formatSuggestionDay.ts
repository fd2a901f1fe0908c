import { formatNearDay } from '../../texts/dates/formatNearDay.ts'

/** The day of a date, near ones by name. What is no date comes back as it is. */
export function formatSuggestionDay(text: string, now = new Date()): string {
  // A day alone would be read as midnight in Greenwich, which is the day before in America.
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00` : text)
  return Number.isNaN(date.getTime()) ? text : formatNearDay(date, now)
}
