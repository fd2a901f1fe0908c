import { expect, test } from 'vitest'
import { startCallers } from '../testCallers.ts'
import { localTime } from './localTime.ts'
import { writingInsights } from './writingInsights.ts'

const at = (time: string, words = 1) => ({ createdAt: Date.parse(time), words })

test('days, hours and months are those of the writer', () => {
  const notes = [at('2026-01-04T20:30:00Z', 5), at('2026-01-05T01:00:00Z', 7), at('2025-02-01T00:00:00Z')]
  const insights = writingInsights(
    notes,
    Date.parse('2026-01-05T12:00:00Z'),
    localTime({ tzOffsetMinutes: 345 }),
  )
  expect(insights.yearHeatmap).toEqual([
    ['2025-02-01', 1],
    ['2026-01-05', 2],
  ])
  expect(insights.hourly[2]).toBe(1)
  expect(insights.weekday).toEqual([0, 2, 0, 0, 0, 0, 1])
  expect(insights.monthlyTrend).toHaveLength(12)
  expect(insights.monthlyTrend.at(0)).toEqual({ month: '2025-02', notes: 1, words: 1 })
  expect(insights.monthlyTrend.at(-1)).toEqual({ month: '2026-01', notes: 2, words: 12 })
})

test.each([
  ['2026-03-10', 3],
  ['2026-03-11', 3],
  ['2026-03-12', 0],
])('on %s the current streak has %s days', (today, current) => {
  const days = [
    '2026-03-08',
    '2026-03-09',
    '2026-03-10',
    '2026-01-01',
    '2026-01-02',
    '2026-01-03',
    '2026-01-04',
  ]
  const notes = days.map((day) => at(`${day}T12:00:00Z`))
  expect(
    writingInsights(notes, Date.parse(`${today}T13:00:00Z`), localTime({ tzOffsetMinutes: 0 })).streak,
  ).toEqual({
    current,
    longest: 4,
    totalActiveDays: 7,
  })
})

test('nights around midnight are one streak when daylight saving time ends', () => {
  const place = localTime({ tzOffsetMinutes: -300, timeZone: 'America/New_York' })
  // Half past eleven at night, from 30 October on. Clocks change on the first of November.
  const nights = ['10-31T03:30', '11-01T03:30', '11-02T04:30', '11-03T04:30']
  const notes = nights.map((night) => at(`2026-${night}:00Z`))
  const insights = writingInsights(notes, Date.parse('2026-11-03T05:00:00Z'), place)
  expect(insights.streak).toEqual({ current: 4, longest: 4, totalActiveDays: 4 })
  expect(insights.hourly[23]).toBe(4)
})

test.each([
  [-8.64e15, -300],
  [8.64e15, 300],
])('a note from the time %s counts, though it is another day where its writer lives', (time, offset) => {
  const notes = [{ createdAt: time, words: 1 }]
  const insights = writingInsights(notes, Date.now(), localTime({ tzOffsetMinutes: offset }))
  expect(insights.streak.totalActiveDays).toBe(1)
})

test('a month begins at its own midnight', async () => {
  const api = startCallers().as('grace')
  for (const time of ['2026-07-01T03:59:00Z', '2026-07-01T04:00:00Z', '2026-12-01T04:59:00Z']) {
    const { id } = await api.note.create({ content: 'word' })
    await api.note.update({ id, baseVersion: 1, createdAt: new Date(time) })
  }
  const winter = { tzOffsetMinutes: -300, timeZone: 'America/New_York' }
  expect(await api.analytics.monthly({ month: '2026-07', ...winter })).toMatchObject({ noteCount: 1 })
  expect(await api.analytics.monthly({ month: '2026-11', ...winter })).toMatchObject({ noteCount: 1 })
  const unknown = { tzOffsetMinutes: -300, timeZone: 'Nowhere' }
  expect(await api.analytics.monthly({ month: '2026-06', ...unknown })).toMatchObject({ noteCount: 2 })
})

test('a month counts its notes outside the trash, their words, and the tags that they name', async () => {
  const api = startCallers().as('ada')
  const add = async (content: string, day: string, change = {}) => {
    const { id } = await api.note.create({ content })
    await api.note.update({ id, baseVersion: 1, createdAt: new Date(`${day}T12:00:00Z`), ...change })
  }
  await add('one two #work/plan', '2026-02-01')
  await add('会议 #work/plan', '2026-02-01', { archived: true })
  await add('#a #b #c #d #e #f #g #h #i #j', '2026-02-03')
  await add('gone', '2026-02-04', { trashed: true })
  await add('later', '2026-03-01')

  const stats = await api.analytics.monthly({ month: '2026-02' })
  expect(stats).toMatchObject({ noteCount: 3, totalWords: 4 + 4 + 10, maxDailyWords: 10, activeDays: 2 })
  expect(stats.tagStats).toHaveLength(10)
  expect(stats.tagStats.at(0)).toEqual({ tagName: 'work/plan', count: 2 })
  expect(stats.tagStats.at(-1)).toEqual({ tagName: 'Others', count: 2 })
  expect(await api.analytics.monthly({ month: '2020-01' })).toMatchObject({ noteCount: 0, maxDailyWords: 0 })
  await expect(api.analytics.monthly({ month: '2026-13' })).rejects.toThrow('month must be YYYY-MM')
  expect((await api.analytics.insights({})).totals.notes).toBe(4)
})
