import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { WritingInsights } from '../../contracts/notes/analytics.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { formatDate } from '../../stores/time/formatDate.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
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

const dayOf = (date: Date) => formatDate(date, 'YYYY-MM-DD')

const monthNames = () =>
  Array.from({ length: 12 }, (_, month) => formatDay(new Date(2024, month, 1), 'shortMonth'))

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
    if (isMeasured) block.current?.scrollTo({ left: block.current.scrollWidth })
  }, [isMeasured])

  const today = new Date()
  const yearAgo = new Date(today.getFullYear() - 1, today.getMonth(), today.getDate())
  const cell = isWide
    ? Math.max(1, Math.min(Math.floor((width - 30) / weeks), Math.floor((height - 50) / 7)))
    : phoneCell
  const option = {
    tooltip: {
      ...tooltip,
      formatter: ({ value: [day, count] }: { value: [string, number] }) =>
        `${day}: ${t('notes-count', { count })}`,
    },
    visualMap: { show: false, min: 0, max: 10, inRange: { color: scales[isDark ? 'dark' : 'light'] } },
    calendar: {
      range: [dayOf(yearAgo), dayOf(today)],
      cellSize: cell,
      top: 'middle',
      left: 'center',
      yearLabel: { show: false },
      dayLabel: { show: false },
      monthLabel: { color: isDark ? '#f1efea' : '#1f1d1a', nameMap: monthNames() },
      splitLine: { show: false },
      itemStyle: {
        color: isDark ? '#2d2b28' : '#efede8',
        borderColor: isDark ? '#1c1b19' : '#f7f6f3',
        borderWidth: isWide ? 5 : 2,
      },
    },
    series: [{ type: 'heatmap', coordinateSystem: 'calendar', data, itemStyle: { borderRadius: 4 } }],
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
