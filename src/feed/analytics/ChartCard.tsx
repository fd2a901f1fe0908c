import { type EChartsCoreOption, init } from 'echarts'
import { type ReactNode, useEffect, useRef } from 'react'
import { formatNumber } from '../../texts/formatNumber.ts'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'

/** A card with a title above its content. */
export const ChartCard = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="analytics-card">
    <h2 className="analytics-title">{title}</h2>
    {children}
  </section>
)

interface ChartHostProps {
  option: EChartsCoreOption
  /** What screen readers say in place of the drawing. */
  label: string
  /** Pixels. */
  height?: number
  /** Replaces the previous option as a whole. */
  replace?: boolean
}

export function ChartHost({ option, label, height = 300, replace = true }: ChartHostProps) {
  const host = useRef<HTMLDivElement>(null)
  const chart = useRef<ReturnType<typeof init>>(undefined)

  useEffect(() => {
    const element = host.current
    if (!element) return
    const created = init(element)
    chart.current = created
    const observer = new ResizeObserver(() => created.resize())
    observer.observe(element)
    // A canvas does not draw its text again by itself when the typeface arrives.
    const onFontLoad = () => created.setOption(fontOf(element))
    document.fonts.addEventListener('loadingdone', onFontLoad)
    return () => {
      document.fonts.removeEventListener('loadingdone', onFontLoad)
      observer.disconnect()
      created.dispose()
    }
  }, [])
  useEffect(() => {
    if (host.current) chart.current?.setOption({ ...fontOf(host.current), ...option }, replace)
  }, [option, replace])

  return <div ref={host} role="img" aria-label={label} className="analytics-chart" style={{ height }} />
}

const fontOf = (element: Element) => ({ textStyle: { fontFamily: getComputedStyle(element).fontFamily } })

/** Canvas drawings can't use CSS variables: these are their values in the current theme. */
export function useChartColours() {
  const isDark = useTheme().resolvedTheme === 'dark'
  return {
    isDark,
    axis: isDark ? 'rgba(255,255,255,0.55)' : 'rgba(0,0,0,0.5)',
    tooltip: {
      ...(isDark
        ? { backgroundColor: '#242320', borderColor: '#34322e', textStyle: { color: '#f1efea' } }
        : { backgroundColor: '#ffffff', borderColor: '#e5e2db', textStyle: { color: '#1f1d1a' } }),
      valueFormatter: (value: number) => formatNumber(value),
    },
  }
}
