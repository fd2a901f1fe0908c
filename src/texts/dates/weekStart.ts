import type { Day } from 'date-fns'
import { shownLanguage } from '../shownLanguage.ts'

/** Where weeks don't begin on Monday. */
const firstDays: Record<string, Day> = { ar: 6, en: 0, ja: 0, ko: 0, pt: 0 }

/** The first day of the week, 0 for Sunday. Firefox doesn't know it. */
export const weekStart = (): Day => firstDays[shownLanguage()] ?? 1
