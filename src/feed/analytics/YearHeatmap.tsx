import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { WritingInsights } from '../../contracts/notes/analytics.ts'
import { inlineSign } from '../../platform/inlinePosition.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { formatDate } from '../../texts/dates/formatDate.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { formatDigits } from '../../texts/dates/formatDigits.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { ChartHost, useChartColours } from './ChartCard.tsx'

interface YearHeatmapProps {
  data: WritingInsights['yearHeatmap']
  title: string
  description: string
}

const scales = {
  light: ['#ebedf0', '#9be9a8', '#40c463', '#30a14e', '#216e39'],
  dark: ['#161b22', '#0e4429', '#006d32', '#26a641', '#39d353'],
}

const phoneCell = 14
const weeks = 53

/** The days from a year ago until today. Each column is a week. */
function lastYear(): { date: Date; column: number }[] {
  const today = new Date()
  const [year, month, day] = [today.getFullYear() - 1, today.getMonth(), today.getDate()]
  const weekday = new Date(year, month, day).getDay()
  const days: { date: Date; column: number }[] = []
  for (let index = 0; ; index++) {
    const date = new Date(year, month, day + index)
    if (date > today) return days
    days.push({ date, column: Math.floor((weekday + index) / 7) })
  }
}

/** The days of the last year, coloured by their number of notes. */
export function YearHeatmap({ data, title, description }: YearHeatmapProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const { isDark, tooltip } = useChartColours()
  const block = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(0)
  const height = isWide ? 240 : 150

  useEffect(() => {
    if (!block.current) return
    const measured = block.current
    const observer = new ResizeObserver(() => setWidth(measured.scrollWidth))
    observer.observe(measured)
    return () => observer.disconnect()
  }, [])

  const isMeasured = width > 0
  useLayoutEffect(() => {
    // The latest days are at the end.
    if (isMeasured) block.current?.scrollTo({ left: block.current.scrollWidth * inlineSign() })
  }, [isMeasured])

  const cell = isWide
    ? Math.max(1, Math.min(Math.floor((width - 30) / weeks), Math.floor((height - 50) / 7)))
    : phoneCell
  const days = lastYear()
  const columns = (days.at(-1)?.column ?? 0) + 1
  // Each name stands above the middle of its month.
  const months = new Map(
    days
      .filter(({ date }) => date.getDate() === 15)
      .map(({ date, column }) => [column, formatDay(date, 'shortMonth')]),
  )
  const counts = new Map(data)
  const withoutEntry = { visualMap: false, itemStyle: { color: isDark ? '#2d2b28' : '#efede8' } }
  const bareAxis = { type: 'category', axisLine: { show: false }, axisTick: { show: false } }
  const option = {
    tooltip: {
      ...tooltip,
      formatter: ({ name, value: [, , count] }: { name: string; value: [number, number, number] }) =>
        `${name}: ${t('notes-count', { count })}`,
    },
    visualMap: { show: false, min: 0, max: 10, inRange: { color: scales[isDark ? 'dark' : 'light'] } },
    // Not the library's calendar, which can't run from right to left.
    grid: { width: columns * cell, height: 7 * cell, top: 'middle', left: 'center' },
    xAxis: {
      ...bareAxis,
      position: 'top',
      inverse: inlineSign() < 0,
      data: Array.from({ length: columns }, (_, column) => months.get(column) ?? ''),
      axisLabel: { interval: 0, color: isDark ? '#f1efea' : '#1f1d1a' },
    },
    yAxis: { ...bareAxis, inverse: true, data: [0, 1, 2, 3, 4, 5, 6], axisLabel: { show: false } },
    series: [
      {
        type: 'heatmap',
        data: days.map(({ date, column }) => {
          const count = counts.get(formatDate(date, 'YYYY-MM-DD'))
          return {
            name: formatDigits(date),
            value: [column, date.getDay(), count ?? 0],
            ...(count === undefined && withoutEntry),
          }
        }),
        itemStyle: {
          borderRadius: 6,
          borderColor: isDark ? '#1c1b19' : '#f7f6f3',
          borderWidth: isWide ? 5 : 2,
        },
      },
    ],
  }
  return (
    <section className="analytics-card">
      <h2 className="analytics-title">{title}</h2>
      <p className="text-muted text-sm">{description}</p>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: in Safari, the arrow keys scroll only what has the focus */}
      <div ref={block} tabIndex={0} className="overflow-x-auto">
        <div className="min-w-200">
          {isMeasured && <ChartHost option={option} label={title} height={height} />}
        </div>
      </div>
    </section>
  )
}
