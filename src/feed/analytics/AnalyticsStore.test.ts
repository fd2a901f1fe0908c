import { expect, test, vi } from 'vitest'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { AnalyticsStore } from './AnalyticsStore.ts'

const statsOf = (noteCount: number) => ({
  noteCount,
  totalWords: 0,
  maxDailyWords: 0,
  activeDays: 0,
  tagStats: [],
})

test('months chosen in quick succession end with the figures of the last one', async () => {
  const calls = fakeProcedures({
    'analytics.monthly': ({ month }: { month: string }) => statsOf(Number(month.slice(-2))),
  })
  const store = new AnalyticsStore()
  for (const month of ['2026-01', '2026-02', '2026-03']) store.setSelectedMonth(month)
  await vi.waitFor(() => expect(store.monthlyStats.value?.noteCount).toBe(3))
  expect(calls).toMatchObject([
    ['analytics.monthly', { month: '2026-01' }],
    ['analytics.monthly', { month: '2026-03' }],
  ])
})

test('a month that failed to load shows no figures of another one, and loads on demand', async () => {
  let isBroken = false
  fakeProcedures({
    'analytics.monthly': () => {
      if (isBroken) throw new Error('Too busy')
      return statsOf(5)
    },
  })
  const store = new AnalyticsStore()
  store.setSelectedMonth('2026-01')
  await vi.waitFor(() => expect(store.monthlyStats.value).not.toBeNull())
  isBroken = true
  store.setSelectedMonth('2026-02')
  await vi.waitFor(() => expect(store.hasFailed).toBe(true))
  expect(store.monthlyStats.value).toBeNull()
  isBroken = false
  store.retry()
  await vi.waitFor(() => expect(store.monthlyStats.value?.noteCount).toBe(5))
  expect(store.hasFailed).toBe(false)
})
