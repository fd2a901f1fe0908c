import { init, setPlatformAPI } from 'echarts'
import { use, useEffect, useRef, useState } from 'react'
import { useScrollRest } from '../../platform/useScrollRest.ts'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import { Printed } from '../elements/Printed.ts'
import { MarkdownFallback } from '../elements/sourceFallbacks.tsx'
import { safeMediaUrl } from '../render/safeUrl.ts'
import { chartOptions } from './chartOptions.ts'

// Dozens of options can contain image URLs. They follow the same rules as all images of a note.
setPlatformAPI({
  loadImage(address, onload, onerror) {
    const image = Object.assign(new Image(), { onload, onerror, referrerPolicy: 'no-referrer' })
    const src = safeMediaUrl(address)
    if (src) image.src = src
    return image
  },
})

/** Renders a chart from its options in JSON. */
export function EchartsWrapper({ options }: { options: string }) {
  const { resolvedTheme } = useTheme()
  const surface = useRef<HTMLDivElement>(null)
  const [failed, setFailed] = useState<string>()
  const canDraw = useScrollRest()
  const isPrinted = use(Printed)
  useEffect(() => {
    const frame = surface.current
    if (!canDraw || !frame) return
    // The default theme has dark text, which is unreadable on a dark page.
    const chart = init(frame, resolvedTheme === 'dark' ? 'dark' : undefined)
    // In a closed fold, it has no size yet.
    const resizing = new ResizeObserver(() => {
      if (frame.clientWidth > 0 && frame.clientWidth !== chart.getWidth()) chart.resize()
    })
    resizing.observe(frame)
    try {
      chart.setOption({
        backgroundColor: 'transparent',
        ...chartOptions(options),
        ...(isPrinted && { animation: false }),
      })
    } catch (error) {
      console.error('Failed to parse echarts options:', error)
      setFailed(options)
    }
    return () => {
      resizing.disconnect()
      chart.dispose()
    }
  }, [canDraw, options, resolvedTheme, isPrinted])
  if (failed === options) return <MarkdownFallback source={options} />
  return <div ref={surface} role="img" aria-label={options} data-language="echarts" className="chart" />
}
