import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { lastSettings } from '../../stores/user/lastSettings.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { userSettings } from '../../stores/user/userSettings.ts'

/** The settings that affect the layout of lists, cards and the button for a new note. */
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
  'isHideCommentInCard',
  'textCollapseLength',
  'textFoldLength',
  'articleLengthThreshold',
  'floatingAddButtonPosition',
] as const

type FeedConfig = Partial<Pick<UserConfig, (typeof feedKeys)[number]>>

/**
 * The user's settings, or those of the last visit until they have loaded: notes are often shown earlier, and would jump
 * to another column or order.
 */
export function feedConfig(): FeedConfig | null {
  const { value } = userSettings
  if (value) return value
  const { userId, config } = lastSettings.feed.value
  return (userId === RootStore.Get(UserStore).id && config) || null
}

export function rememberFeedConfig(config: UserConfig) {
  const kept = Object.fromEntries(feedKeys.map((key) => [key, config[key]]))
  lastSettings.feed.save({ userId: RootStore.Get(UserStore).id, config: kept })
}
