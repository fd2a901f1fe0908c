import { init, setPlatformAPI } from 'echarts'
import { useEffect, useRef, useState } from 'react'
import { useTheme } from '../../ui/controls/theme/ThemeProvider.tsx'
import { mediaAddress } from '../reading/safeAddress.ts'
import { chartOptions } from './chartOptions.ts'
import { MarkdownFallback } from './MarkdownFallback.tsx'
import { useCalmed } from './useCalmed.ts'

// Dozens of options can name a picture, and all are loaded here: as any other picture of a note.
setPlatformAPI({
  loadImage(address, onload, onerror) {
    const image = Object.assign(new Image(), { onload, onerror, referrerPolicy: 'no-referrer' })
    const src = mediaAddress(address)
    if (src) image.src = src
    return image
  },
})

/** A chart from its options in JSON. */
export function EchartsWrapper({ options }: { options: string }) {
  const { resolvedTheme } = useTheme()
  const surface = useRef<HTMLDivElement>(null)
  const [failed, setFailed] = useState<string>()
  const hasCalmed = useCalmed()
  useEffect(() => {
    if (!hasCalmed || !surface.current) return
    // The library's own theme has dark letters, which nobody could read on a dark page.
    const chart = init(surface.current, resolvedTheme === 'dark' ? 'dark' : undefined)
    const resize = () => chart.resize()
    try {
      chart.setOption({ backgroundColor: 'transparent', ...chartOptions(options) })
    } catch (error) {
      console.error('Failed to parse echarts options:', error)
      setFailed(options)
    }
    window.addEventListener('resize', resize)
    return () => {
      window.removeEventListener('resize', resize)
      chart.dispose()
    }
  }, [hasCalmed, options, resolvedTheme])
  if (failed === options) return <MarkdownFallback source={options} />
  return <div ref={surface} className="chart" />
}
