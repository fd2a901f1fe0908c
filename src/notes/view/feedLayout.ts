import { clamp } from '../../platform/clamp.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import type { NoteViewSettings } from './viewSettings.ts'

type FeedLayout =
  { kind: 'timeline'; grouping: 'day' | 'week' } | { kind: 'articles' | 'masonry'; columns: number }

/** How the cards of a list are laid out. */
export function feedLayout(settings: NoteViewSettings, band: WindowBand): FeedLayout {
  const { largeDeviceCardColumns: large, mediumDeviceCardColumns: medium, singleColumnGrouping } = settings
  const isWide = band !== 'small' && band !== 'medium'
  const columns = feedColumns(isWide, large, band === 'medium', medium)
  if (!settings.forceArticleView && columns === 1 && singleColumnGrouping !== 'none') {
    return { kind: 'timeline', grouping: singleColumnGrouping }
  }
  const own = band === 'wide' ? large : columns
  return {
    kind: settings.forceArticleView ? 'articles' : 'masonry',
    columns: Math.max(Math.trunc(own), 1),
  }
}

/** The number of columns for a window's width. */
export function feedColumns(
  isWide: boolean,
  largeColumns: number,
  isMedium = false,
  mediumColumns = 1,
): number {
  if (isWide) return clamp(Math.trunc(largeColumns), 1, 4)
  return isMedium ? clamp(Math.trunc(mediumColumns), 1, 2) : 1
}

/** Window widths: up to 599 px, to 767, exactly 768, and above. */
export type WindowBand = 'small' | 'medium' | 'edge' | 'wide'

export function useWindowBand(): WindowBand {
  const isMedium = useMediaQuery('(width >= 600px)')
  const isWide = useMediaQuery(wideScreen)
  const isWider = useMediaQuery('(width > 768px)')
  if (isWider) return 'wide'
  if (isWide) return 'edge'
  return isMedium ? 'medium' : 'small'
}
