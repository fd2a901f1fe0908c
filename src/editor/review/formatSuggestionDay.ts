const day = 86_400_000

/** The day of a date, near ones by name. What is no date comes back as it is. */
export function formatSuggestionDay(text: string, now = new Date()): string {
  // A day alone would be read as midnight in Greenwich, which is the day before in America.
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00` : text)
  if (Number.isNaN(date.getTime())) return text
  const midnight = (time: Date) => new Date(time).setHours(0, 0, 0, 0)
  const distance = Math.round((midnight(date) - midnight(now)) / day)
  const near = { '-1': 'Yesterday', 0: 'Today', 1: 'Tomorrow' }[distance]
  return near ?? date.toLocaleDateString(undefined, { day: 'numeric', month: 'long', year: 'numeric' })
}
