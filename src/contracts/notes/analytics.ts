export interface MonthlyStats {
  noteCount: number
  totalWords: number
  maxDailyWords: number
  activeDays: number
  /** The tags with most notes first. "Others" stands for all further tags. */
  tagStats: { tagName: string; count: number }[]
}

export interface WritingInsights {
  /** In days. */
  streak: { current: number; longest: number; totalActiveDays: number }
  totals: { notes: number }
  /** Pairs of a day, "YYYY-MM-DD", and its notes. */
  yearHeatmap: [day: string, count: number][]
  monthlyTrend: { month: string; notes: number; words: number }[]
  /** From Sunday on. */
  weekday: number[]
  hourly: number[]
}
