export interface Habit {
  name: string
  /** Days a week. */
  goal: number
  /** When it was done, as ISO dates of the user's own calendar. */
  days: string[]
}

const mostDays = 1000

/** As long as the host's headings, without half an emoji at the end. */
export const nameFrom = (text: string) =>
  text
    .trim()
    .slice(0, 240)
    .replace(/[\uD800-\uDBFF]$/, '')

/** The ISO date of a day in the user's own time zone. */
export function dayBefore(today: Date, days = 0): string {
  const { year, month, day } = { year: today.getFullYear(), month: today.getMonth(), day: today.getDate() }
  return new Date(Date.UTC(year, month, day - days)).toISOString().slice(0, 'YYYY-MM-DD'.length)
}

/** Marks a day, or takes its mark away. The oldest days go when there are too many. */
export function markDay({ days, ...habit }: Habit, day: string, isMarked: boolean): Habit {
  const others = days.filter((other) => other !== day)
  return { ...habit, days: isMarked ? [...others, day].sort().slice(-mostDays) : others }
}

/** How many days of this week are marked. Weeks begin on Monday. */
export function countWeek({ days }: Habit, today: Date): number {
  const monday = dayBefore(today, (today.getDay() + 6) % 7)
  return days.filter((day) => day >= monday).length
}
