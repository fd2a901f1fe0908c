import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { clamp } from '../../platform/clamp.ts'
import type { NoteListKey } from '../../stores/frame/noteListPaths.ts'

/** Lists of one kind share their settings. */
export type ViewKind = 'note' | 'all' | 'quenzo' | 'trash'

export interface NoteViewSettings {
  /** Pixels; null or 0 for the full width. */
  maxHomePageWidth: number | null
  /** Pixels between the cards. */
  cardGap: number
  largeDeviceCardColumns: number
  mediumDeviceCardColumns: number
  smallDeviceCardColumns: number
  /** With a single column, groups the notes along a timeline. */
  singleColumnGrouping: 'none' | 'day' | 'week'
  /** The strip beside a timeline that scrolls to each group. */
  showTimelineNavigator: boolean
  /** Sorts by creation, else by last change. */
  isOrderByCreateTime: boolean
  /** Shows every note as an article, in rows of equal height. */
  forceArticleView: boolean
  /** Articles without an image get a generated cover. */
  showAutoArticleCover: boolean
  /** Pixels. */
  articleCardHeight: number
}

export const viewKindOf = (list: NoteListKey): ViewKind =>
  list === 'notes' ? 'note' : list === 'all' || list === 'trash' ? list : 'quenzo'

/** The key in the user's settings. */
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

/** The settings for one kind of list, with fallbacks to those for all lists and then to the defaults. */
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
    // People look there for what they have just deleted, which is its last change.
    isOrderByCreateTime: kind !== 'trash' && isOn('isOrderByCreateTime'),
    forceArticleView: isNoteList && Boolean(own.forceArticleView),
    showAutoArticleCover: !isNoteList || (own.showAutoArticleCover ?? own.showArticleCover) !== false,
    articleCardHeight: articleCardHeight(isNoteList ? own.articleCardHeight : undefined),
  }
}
