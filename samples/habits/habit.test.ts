import { expect, test } from 'vitest'
import { countWeek, dayBefore, markDay } from './habit.ts'

const habit = { name: 'Walk', goal: 3, days: [] }

test('a week begins on Monday, also late in the evening and across months', () => {
  const sunday = new Date(2026, 2, 1, 23, 59)
  expect(dayBefore(sunday, 6)).toBe('2026-02-23')
  const days = ['2026-02-22', '2026-02-23', '2026-03-01']
  expect(countWeek({ ...habit, days }, sunday)).toBe(2)
  expect(countWeek({ ...habit, days }, new Date(2026, 2, 2))).toBe(0)
})

test('a day is marked and unmarked, and the oldest of too many goes', () => {
  const marked = markDay(habit, '2026-03-01', true)
  expect(marked.days).toEqual(['2026-03-01'])
  expect(markDay(marked, '2026-03-01', false).days).toEqual([])
  const days = Array.from({ length: 1000 }, (_, index) => dayBefore(new Date(2026, 0, 1), 1000 - index))
  const more = markDay({ ...habit, days }, '2026-01-01', true)
  expect([more.days.length, more.days.at(-1), more.days[0]]).toEqual([1000, '2026-01-01', days[1]])
})
