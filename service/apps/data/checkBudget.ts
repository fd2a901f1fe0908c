import type { RunningApp } from '../hostSessions.ts'
import { DataRefusal } from './DataRefusal.ts'
import type { TimedCheck } from './withinTime.ts'

/** Milliseconds that checking the records of an App may take in a minute. A usual record takes a tenth of one. */
const mostTime = 2000

const minute = 60_000

const budgets = new Map<string, { until: number; spent: number }>()

/** Runs a check of a record. An App whose checks take long must pause, because the service answers nobody meanwhile. */
export function withinBudget({ ownerId, manifest }: RunningApp, check: () => TimedCheck): boolean {
  for (const [key, { until }] of budgets) if (until <= Date.now()) budgets.delete(key)
  const key = `${ownerId} ${manifest.appId}`
  const { until, spent } = budgets.get(key) ?? { until: Date.now() + minute, spent: 0 }
  if (spent >= mostTime) throw new DataRefusal(429, 'RATE_LIMITED')
  const { passes, milliseconds } = check()
  const sum = spent + milliseconds
  budgets.set(key, { spent: sum, until: sum < mostTime ? until : Date.now() + minute })
  return passes
}
