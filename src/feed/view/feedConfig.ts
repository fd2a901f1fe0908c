import type { UserConfig } from '../../contracts/userConfig.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { lastSettings } from '../../stores/user/lastSettings.ts'
import { UserStore } from '../../stores/user/UserStore.ts'

/** The settings by which lists and cards look as they do. */
const feedKeys = [
  'quenzoViewSettings',
  'noteViewSettings',
  'allViewSettings',
  'maxHomePageWidth',
  'hidePcEditor',
  'cardGap',
  'largeDeviceCardColumns',
  'mediumDeviceCardColumns',
  'singleColumnGrouping',
  'showTimelineNavigator',
  'isOrderByCreateTime',
  'timeFormat',
  'textCollapseLength',
  'textFoldLength',
  'articleLengthThreshold',
]

/**
 * The user's settings. Until they are here, those of the last visit: the notes are on screen before them, and would
 * jump into other columns, or come in another order.
 */
export function feedConfig(): UserConfig | null {
  const { value } = RootStore.Get(QuenzoStore).config
  if (value) return value
  const { userId, config } = lastSettings.feed.value
  return (userId === RootStore.Get(UserStore).id && config) || null
}

export function rememberFeedConfig(config: UserConfig) {
  const kept = Object.fromEntries(feedKeys.map((key) => [key, config[key]]))
  lastSettings.feed.save({ userId: RootStore.Get(UserStore).id, config: kept })
}
