import { clamp } from './clamp.ts'
import type { NoteViewSettings } from './viewSettings.ts'

/** The columns of a list, by the room that the window has. */
export function feedColumns(
  isWide: boolean,
  largeColumns: number,
  isMedium = false,
  mediumColumns = 1,
): number {
  if (isWide) return clamp(Math.trunc(largeColumns), 1, 4)
  return isMedium ? clamp(Math.trunc(mediumColumns), 1, 2) : 1
}

/** Windows by their width: up to 599 px, to 767, exactly 768, to 1280, and above. */
export type WindowBand = 'small' | 'medium' | 'edge' | 'wide' | 'widest'

/** How the cards of a list stand. */
export type FeedLayout =
  { kind: 'timeline'; grouping: 'day' | 'week' } | { kind: 'articles' | 'masonry'; columns: number }

export function feedLayout(settings: NoteViewSettings, band: WindowBand): FeedLayout {
  const { largeDeviceCardColumns: large, mediumDeviceCardColumns: medium, singleColumnGrouping } = settings
  const isWide = band !== 'small' && band !== 'medium'
  const columns = feedColumns(isWide, large, band === 'medium', medium)
  if (!settings.forceArticleView && columns === 1 && singleColumnGrouping !== 'none') {
    return { kind: 'timeline', grouping: singleColumnGrouping }
  }
  const own = band === 'widest' ? large : band === 'wide' ? medium : columns
  return {
    kind: settings.forceArticleView ? 'articles' : 'masonry',
    columns: Math.max(Math.trunc(own), 1),
  }
}
