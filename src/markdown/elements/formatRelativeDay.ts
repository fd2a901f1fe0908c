const dayLength = 24 * 60 * 60 * 1000

/** Formats an ISO date as "Today", "Yesterday", "Tomorrow" or the full date. Returns undefined for anything else. */
export function formatRelativeDay(value: string, now: Date, language: string): string | undefined {
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)$/.exec(value) ?? []
  const noon = new Date(now)
  noon.setHours(12, 0, 0, 0)
  const date = new Date(noon)
  // Not in the constructor, which takes the year 24 for 1924.
  date.setFullYear(Number(year), Number(month) - 1, Number(day))
  if (date.getDate() !== Number(day)) return undefined
  // Rounded, since a day with a daylight saving change has 23 or 25 hours.
  const distance = Math.round((date.getTime() - noon.getTime()) / dayLength)
  if (Math.abs(distance) > 1) return date.toLocaleDateString(language, { dateStyle: 'long' })
  const word = new Intl.RelativeTimeFormat(language, { numeric: 'auto' }).format(distance, 'day')
  return word.charAt(0).toUpperCase() + word.slice(1)
}
