import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { useReloadOnline } from '../../platform/useReloadOnline.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { formatMonth } from '../../texts/dates/formatMonth.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import {
  BackAwareDropdown,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { AnalyticsStore, monthOf } from './AnalyticsStore.ts'
import './analytics.css'
import { HourlyChart, MonthlyTrendChart, TagDistributionChart, WeekdayChart } from './charts.tsx'
import { EmptyCards, MonthlySummaryCards, StreakCards } from './StatCard.tsx'
import { YearHeatmap } from './YearHeatmap.tsx'

/** How much, how often and about what the user writes. */
export const StatisticsPage = observer(function StatisticsPage() {
  const { t } = useTranslation()
  const store = RootStore.Get(AnalyticsStore)
  store.use()
  useReloadOnline(store.hasFailed, () => store.retry())
  const stats = store.monthlyStats.value
  const insights = store.insights.value

  return (
    <ScrollArea className="h-full" fixMobileTopBar>
      <div className="analytics">
        <MonthPicker onChange={(month) => store.setSelectedMonth(month)} />
        {store.hasFailed && (
          <p role="alert" className="analytics-failure">
            {t('statistics-not-loaded')}
            <Button size="sm" onClick={() => store.retry()}>
              {t('retry')}
            </Button>
          </p>
        )}
        <MonthlySummaryCards stats={stats} />
        {insights ? <StreakCards insights={insights} /> : !store.haveInsightsFailed && <EmptyCards />}
        <YearHeatmap
          data={insights?.yearHeatmap ?? []}
          title={t('heatMapTitle')}
          description={t('heatMapDescription')}
        />
        {insights && (
          <>
            <MonthlyTrendChart data={insights.monthlyTrend} />
            <div className="analytics-pair">
              <WeekdayChart data={insights.weekday} />
              <HourlyChart data={insights.hourly} />
            </div>
          </>
        )}
        {stats && stats.tagStats.length > 0 && <TagDistributionChart tagStats={stats.tagStats} />}
      </div>
    </ScrollArea>
  )
})

/** The current month and the eleven before it, newest first. */
const lastMonths = (today: Date) =>
  Array.from({ length: 12 }, (_, index) => monthOf(new Date(today.getFullYear(), today.getMonth() - index)))

/** Starts at the current month on every visit. */
function MonthPicker({ onChange }: { onChange: (month: string) => void }) {
  const { t } = useTranslation()
  const [months] = useState(() => lastMonths(new Date()))
  const [month, setMonth] = useState(months[0] ?? '')

  // biome-ignore lint/correctness/useExhaustiveDependencies: called for each month, not for each callback
  useEffect(() => onChange(month), [month])

  return (
    <BackAwareDropdown
      align="start"
      className="max-h-100"
      trigger={
        <Button
          className="w-fit min-w-40 justify-between"
          aria-label={`${t('select-month')}: ${formatMonth(month)}`}
          startContent={<Icon icon="mdi:calendar" width={18} />}
          endContent={<Icon icon="mdi:chevron-down" width={18} />}
        >
          {formatMonth(month)}
        </Button>
      }
    >
      <DropdownMenuRadioGroup aria-label={t('select-month')} value={month} onValueChange={setMonth}>
        {months.map((value) => (
          <DropdownMenuRadioItem key={value} value={value} closeOnClick>
            {formatMonth(value)}
          </DropdownMenuRadioItem>
        ))}
      </DropdownMenuRadioGroup>
    </BackAwareDropdown>
  )
}
