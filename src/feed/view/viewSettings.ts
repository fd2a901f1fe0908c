import type { UserConfig } from '../../contracts/userConfig.ts'
import type { NoteListKey } from '../../stores/frame/noteListPaths.ts'
import { clamp } from './clamp.ts'

/** Lists of one kind look alike. */
export type ViewKind = 'note' | 'all' | 'quenzo'

/** How people want to see a list of notes. */
export interface NoteViewSettings {
  /** Pixels; null or 0 for all there are. */
  maxHomePageWidth: number | null
  /** Pixels between the cards. */
  cardGap: number
  largeDeviceCardColumns: number
  mediumDeviceCardColumns: number
  smallDeviceCardColumns: number
  /** Groups of notes along a timeline, where there is one column. */
  singleColumnGrouping: 'none' | 'day' | 'week'
  /** The strip that leads to each group. */
  showTimelineNavigator: boolean
  /** Newest notes first, else those that changed last. */
  isOrderByCreateTime: boolean
  /** Every note as an article, in rows of equal height. */
  forceArticleView: boolean
  /** Articles without a picture get a cover of their own. */
  showAutoArticleCover: boolean
  /** Pixels. */
  articleCardHeight: number
}

export const viewKindOf = (list: NoteListKey): ViewKind =>
  list === 'notes' ? 'note' : list === 'all' ? 'all' : 'quenzo'

/** Where the user's settings keep the view of a kind of lists. */
export function viewSettingsKey(kind: ViewKind) {
  if (kind === 'note') return 'noteViewSettings'
  return kind === 'all' ? 'allViewSettings' : 'quenzoViewSettings'
}

type Settings = Record<string, unknown>

const isSettings = (value: unknown): value is Settings => typeof value === 'object' && value !== null

function articleCardHeight(height: unknown): number {
  const pixels = height === null || height === undefined ? Number.NaN : Number(height)
  return Number.isFinite(pixels) ? clamp(pixels, 240, 520) : 320
}

/** What holds for a kind of lists: its own settings, else those for all lists, else the client's. */
export function resolveViewSettings(config: UserConfig | null | undefined, kind: ViewKind): NoteViewSettings {
  const stored = config?.[viewSettingsKey(kind)]
  const own: Settings = isSettings(stored) ? stored : {}
  const chosen = (key: keyof NoteViewSettings) => own[key] ?? config?.[key]
  const number = (key: keyof NoteViewSettings, fallback: number) => {
    const value = Number(chosen(key) ?? fallback)
    return Number.isFinite(value) ? value : fallback
  }
  const isOn = (key: keyof NoteViewSettings) => Boolean(chosen(key) ?? true)
  const grouping = chosen('singleColumnGrouping')
  const isNoteList = kind === 'note'

  return {
    maxHomePageWidth: own.maxHomePageWidth === null ? null : number('maxHomePageWidth', 1120),
    cardGap: number('cardGap', 8),
    largeDeviceCardColumns: number('largeDeviceCardColumns', 2),
    mediumDeviceCardColumns: number('mediumDeviceCardColumns', 2),
    smallDeviceCardColumns: number('smallDeviceCardColumns', 1),
    singleColumnGrouping: grouping === 'day' || grouping === 'week' ? grouping : 'none',
    showTimelineNavigator: isOn('showTimelineNavigator'),
    isOrderByCreateTime: isOn('isOrderByCreateTime'),
    forceArticleView: isNoteList && Boolean(own.forceArticleView),
    showAutoArticleCover: !isNoteList || (own.showAutoArticleCover ?? own.showArticleCover) !== false,
    articleCardHeight: articleCardHeight(isNoteList ? own.articleCardHeight : undefined),
  }
}
