import { computed, makeObservable, observable } from 'mobx'
import { useEffect } from 'react'
import type { MonthlyStats, WritingInsights } from '../../contracts/notes/analytics.ts'
import { timeZone } from '../../platform/timeZone.ts'
import { PromiseState } from '../../stores/state/PromiseState.ts'
import { formatDate } from '../../texts/dates/formatDate.ts'
import { apiClient } from '../../transport/apiClient.ts'

/** "YYYY-MM", in local time. */
export const monthOf = (date: Date) => formatDate(date, 'YYYY-MM')

/** The user's writing statistics, computed by the service. */
export class AnalyticsStore {
  readonly sid = 'AnalyticsStore'
  selectedMonth = monthOf(new Date())
  readonly monthlyStats = new PromiseState({ function: () => this.#loadMonth() })
  readonly insights = new PromiseState({ function: () => this.#loadInsights() })
  hasMonthFailed = false
  haveInsightsFailed = false

  constructor() {
    makeObservable(this, {
      selectedMonth: observable,
      hasMonthFailed: observable,
      haveInsightsFailed: observable,
      hasFailed: computed,
    })
  }

  get hasFailed(): boolean {
    return this.hasMonthFailed || this.haveInsightsFailed
  }

  /** Minutes east of UTC. */
  get tzOffsetMinutes(): number {
    return 0 - new Date().getTimezoneOffset()
  }

  setSelectedMonth(month: string) {
    this.selectedMonth = month
    void this.#call(this.monthlyStats)
  }

  /** Loads the insights when the page mounts. Its month picker asks for the month's figures. */
  use() {
    // biome-ignore lint/correctness/useHookAtTopLevel: a hook of the store
    useEffect(() => {
      void this.#call(this.insights)
    }, [])
  }

  retry() {
    if (this.hasMonthFailed) void this.#call(this.monthlyStats)
    if (this.haveInsightsFailed) void this.#call(this.insights)
  }

  /** Calls during a request are skipped, so the running one repeats itself until it has the selected month. */
  async #loadMonth(): Promise<MonthlyStats> {
    this.hasMonthFailed = false
    for (;;) {
      const month = this.selectedMonth
      try {
        const stats = await apiClient.analytics.monthly.query({
          month,
          tzOffsetMinutes: this.tzOffsetMinutes,
          timeZone: timeZone(),
        })
        if (month === this.selectedMonth) return stats
      } catch (error) {
        if (month !== this.selectedMonth) continue
        // The figures of the previous month must not appear under this one.
        this.monthlyStats.setValue(null)
        this.hasMonthFailed = true
        throw error
      }
    }
  }

  async #loadInsights(): Promise<WritingInsights> {
    this.haveInsightsFailed = false
    try {
      return await apiClient.analytics.insights.query({
        tzOffsetMinutes: this.tzOffsetMinutes,
        timeZone: timeZone(),
      })
    } catch (error) {
      this.haveInsightsFailed = true
      throw error
    }
  }

  /** Offline, calls reject without a toast: the page itself says that loading failed. */
  #call(state: { call: () => Promise<unknown> }) {
    return state.call().catch(() => {})
  }
}
