import { format, graphic } from 'echarts'
import type { MonthlyStats, WritingInsights } from '../../contracts/notes/analytics.ts'
import { inlineSign } from '../../platform/inlinePosition.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { formatNumber } from '../../texts/formatNumber.ts'
import { formatPercent } from '../../texts/formatPercent.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { ChartCard, ChartHost, useChartColours } from './ChartCard.tsx'

const palette = [
  '#FF6B6B',
  '#4ECDC4',
  '#45B7D1',
  '#08AEEA',
  '#2AF598',
  '#4FACFE',
  '#FF9A8B',
  '#FF6A88',
  '#A9C9FF',
  '#FEE140',
]

const bareAxis = { axisLine: { show: false }, axisTick: { show: false } }

/** Time begins where lines do. */
const timeAxis = () => ({ ...bareAxis, type: 'category', inverse: inlineSign() < 0 })

export function MonthlyTrendChart({ data }: { data: WritingInsights['monthlyTrend'] }) {
  const { t } = useTranslation()
  const { axis, tooltip } = useChartColours()
  const line = { type: 'line', smooth: true, showSymbol: false }
  const option = {
    grid: { left: 12, right: 12, top: 16, bottom: 24 },
    tooltip: { trigger: 'axis', ...tooltip },
    xAxis: {
      ...timeAxis(),
      data: data.map(({ month }) => month.slice(-2)),
      axisLabel: { color: axis, fontSize: 11 },
    },
    // Notes and words each use the full height.
    yAxis: [
      { type: 'value', show: false },
      { type: 'value', show: false },
    ],
    series: [
      {
        ...line,
        name: t('notes'),
        data: data.map(({ notes }) => notes),
        lineStyle: { width: 3, color: '#45B7D1' },
        itemStyle: { color: '#45B7D1' },
        areaStyle: {
          color: new graphic.LinearGradient(0, 0, 0, 1, [
            { offset: 0, color: 'rgba(69,183,209,0.35)' },
            { offset: 1, color: 'rgba(69,183,209,0)' },
          ]),
        },
      },
      {
        ...line,
        name: t('words-unit'),
        yAxisIndex: 1,
        data: data.map(({ words }) => words),
        lineStyle: { width: 2, type: 'dashed', color: '#FF6A88' },
        itemStyle: { color: '#FF6A88' },
      },
    ],
  }
  return (
    <ChartCard title={t('monthly-trend-title')}>
      <ChartHost option={option} label={t('monthly-trend-title')} height={260} />
    </ChartCard>
  )
}

/** Monday first; the service counts from Sunday. */
const weekdays = [
  { label: 'mon', index: 1 },
  { label: 'tue', index: 2 },
  { label: 'wed', index: 3 },
  { label: 'thu', index: 4 },
  { label: 'fri', index: 5 },
  { label: 'sat', index: 6 },
  { label: 'sun', index: 0 },
]

export function WeekdayChart({ data }: { data: readonly number[] }) {
  const { t } = useTranslation()
  const { axis, tooltip } = useChartColours()
  const option = {
    grid: { left: 8, right: 8, top: 16, bottom: 24 },
    tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' }, ...tooltip },
    xAxis: {
      ...timeAxis(),
      data: weekdays.map(({ label }) => t(label)),
      axisLabel: { color: axis, fontSize: 11 },
    },
    yAxis: { type: 'value', show: false },
    series: [
      {
        type: 'bar',
        barWidth: '55%',
        data: weekdays.map(({ index }, place) => ({
          value: data[index] ?? 0,
          itemStyle: { color: palette[place], borderRadius: [8, 8, 0, 0] },
        })),
      },
    ],
  }
  return (
    <ChartCard title={t('weekday-title')}>
      <ChartHost option={option} label={t('weekday-title')} height={240} />
    </ChartCard>
  )
}

/** A clock face with a bar for each hour. */
export function HourlyChart({ data }: { data: readonly number[] }) {
  const { t } = useTranslation()
  const { axis, tooltip } = useChartColours()
  const most = Math.max(1, ...data)
  const option = {
    polar: { radius: ['16%', '80%'], center: ['50%', '52%'] },
    tooltip: {
      ...tooltip,
      formatter: ({ name, value }: { name: string; value: number }) =>
        `${name}:00<br>${t('notes-count', { count: value })}`,
    },
    angleAxis: {
      type: 'category',
      data: Array.from({ length: 24 }, (_, hour) => String(hour)),
      startAngle: 90,
      axisLabel: {
        color: axis,
        fontSize: 10,
        interval: 0,
        formatter: (hour: string) => (Number(hour) % 3 === 0 ? hour : ''),
      },
      splitLine: { show: false },
      ...bareAxis,
    },
    radiusAxis: { min: 0, max: most, show: false },
    series: [
      {
        type: 'bar',
        coordinateSystem: 'polar',
        data: Array.from({ length: 24 }, (_, hour) => {
          const value = data[hour] ?? 0
          return {
            value,
            itemStyle: {
              borderRadius: 4,
              opacity: 0.35 + (0.65 * value) / most,
              color: new graphic.LinearGradient(0, 0, 0, 1, [
                { offset: 0, color: '#08AEEA' },
                { offset: 1, color: '#4FACFE' },
              ]),
            },
          }
        }),
      },
    ],
  }
  return (
    <ChartCard title={t('hourly-title')}>
      <ChartHost option={option} label={t('hourly-title')} height={240} />
    </ChartCard>
  )
}

/** What the chart says of a part. */
interface Slice {
  name: string
  value: number
  percent: number
}

const labelOf = ({ name, percent }: Slice) => `${name}\n${formatPercent(percent)}`

export function TagDistributionChart({ tagStats }: Pick<MonthlyStats, 'tagStats'>) {
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const { isDark, tooltip } = useChartColours()
  const text = isDark ? '#ffffff' : '#000000'
  const legend = {
    type: 'scroll',
    textStyle: { color: text, fontSize: isWide ? 14 : 12 },
    pageTextStyle: { color: text },
    pageIconColor: text,
    pageIconInactiveColor: isDark ? '#666' : '#aaa',
  }
  const option = {
    color: palette,
    tooltip: {
      ...tooltip,
      trigger: 'item',
      formatter: ({ name, value, percent }: Slice) =>
        `${format.encodeHTML(name)}: ${formatNumber(value)} (${formatPercent(percent)})`,
    },
    legend: isWide
      ? { ...legend, orient: 'vertical', right: 10, top: 'middle' }
      : { ...legend, orient: 'horizontal', bottom: 0 },
    series: [
      {
        type: 'pie',
        radius: isWide ? ['40%', '70%'] : ['30%', '60%'],
        center: isWide ? ['40%', '50%'] : ['50%', '40%'],
        data: tagStats.map(({ tagName, count }, index) => ({
          // The service ends with the other tags. Further up, it is a tag that people have called so.
          name: tagName === 'Others' && index === tagStats.length - 1 ? t('other-tags') : tagName,
          value: count,
        })),
        itemStyle: { borderRadius: 10, borderWidth: 2, borderColor: isDark ? '#1f1f1f' : '#ffffff' },
        label: { show: isWide, color: text, lineHeight: 16, formatter: labelOf },
        labelLine: { show: isWide, smooth: true, length: 15, length2: 10 },
        emphasis: {
          label: { show: true, fontWeight: 'bold', fontSize: isWide ? 14 : 12 },
          itemStyle: { shadowBlur: 10, shadowColor: 'rgba(0,0,0,0.5)' },
        },
      },
    ],
  }
  return (
    <ChartCard title={t('tag-distribution')}>
      <ChartHost option={option} label={t('tag-distribution')} height={isWide ? 400 : 500} />
    </ChartCard>
  )
}
