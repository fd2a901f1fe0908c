/** A sign-in provider that an administrator has set up. */
export interface OAuth2ProviderConfig {
  id: string
  name: string
  icon?: string
  wellKnown?: string
  scope?: string
  authorizationUrl?: string
  tokenUrl: string
  userinfoUrl: string
  clientId: string
  clientSecret: string
}

/** Per user. */
interface UserSettings {
  isHiddenMobileBar?: boolean
  isHideCommentInCard?: boolean
  toolbarVisibility?: unknown
  isOrderByCreateTime?: unknown
  timeFormat?: unknown
  smallDeviceCardColumns?: unknown
  mediumDeviceCardColumns?: unknown
  largeDeviceCardColumns?: unknown
  textFoldLength?: number | null
  language?: unknown
  theme?: unknown
  themeColor?: unknown
  themeForegroundColor?: unknown
  webhookEndpoint?: unknown
  twoFactorEnabled?: boolean
  twoFactorSecret?: string
  isCloseDailyReview?: boolean
  maxHomePageWidth?: number | null
  isUseQuenzoHub?: boolean
  isHiddenNotification?: boolean
  hidePcEditor?: boolean
  defaultHomePage?: string
  desktopHotkeys?: unknown
  systemTray?: unknown
  fontStyle?: string
  globalFontSize?: number
  globalFontWeight?: number
  quenzoViewSettings?: unknown
  noteViewSettings?: unknown
  allViewSettings?: unknown
}

/** Shared by a workspace. */
interface WorkspaceSettings {
  isAutoArchived?: boolean
  autoArchivedDays?: number | null
  mainModelId?: number | null
  embeddingModelId?: number | null
  voiceModelId?: number | null
  rerankModelId?: number | null
  imageModelId?: number | null
  audioModelId?: number | null
  isAllowRegister?: unknown
  isCloseBackgroundAnimation?: boolean
  customBackgroundUrl?: unknown
  objectStorage?: unknown
  s3AccessKeyId?: unknown
  s3AccessKeySecret?: unknown
  s3Endpoint?: unknown
  s3Bucket?: unknown
  s3CustomPath?: unknown
  s3Region?: unknown
  localCustomPath?: unknown
  embeddingDimensions?: number | null
  embeddingTopK?: number | null
  embeddingScore?: number | null
  excludeEmbeddingTagId?: number | null
  rerankTopK?: number | null
  rerankScore?: number | null
  spotifyConsumerKey?: string
  spotifyConsumerSecret?: string
  oauth2Providers?: OAuth2ProviderConfig[]
  tavilyApiKey?: unknown
  tavilyMaxResult?: unknown
  isUseAiPostProcessing?: boolean
  aiCommentPrompt?: string
  aiTagsPrompt?: string
  aiPostProcessingMode?: string
  aiCustomPrompt?: string
  aiSmartEditPrompt?: string
  globalPrompt?: string
  isUseHttpProxy?: boolean
  httpProxyHost?: string
  httpProxyPort?: number | null
  httpProxyUsername?: string
  httpProxyPassword?: string
  signinFooterEnabled?: boolean
  signinFooterText?: string
  customTitle?: string
}

/** What screens have added. The service stores any key, but a key that is not in one of these lists is a spelling mistake. */
interface ScreenSettings {
  aiEnabled?: boolean
  articleCardHeight?: number
  articleLengthThreshold?: number
  cardGap?: unknown
  floatingAddButtonPosition?: unknown
  forceArticleView?: boolean
  noteSemanticSearch?: boolean
  rerankEnabled?: boolean
  retrievalMinScore?: number
  retrievalTopK?: number
  showAutoArticleCover?: boolean
  showTimelineNavigator?: boolean
  singleColumnGrouping?: unknown
  textCollapseLength?: number
}

/** A user's settings in one record. */
export interface UserConfig extends UserSettings, WorkspaceSettings, ScreenSettings {}

export type SettingKey = keyof UserConfig

/** Defaults for keys that the service has no value for. A stored null is a value. */
export const defaultUserConfig = (): UserConfig => ({
  isHideCommentInCard: true,
  isOrderByCreateTime: true,
  timeFormat: 'YYYY-MM-DD',
  smallDeviceCardColumns: '1',
  mediumDeviceCardColumns: '2',
  largeDeviceCardColumns: '2',
  textFoldLength: 1000,
  textCollapseLength: 300,
  cardGap: 8,
  singleColumnGrouping: 'none',
  isCloseDailyReview: true,
  maxHomePageWidth: 1120,
  isUseQuenzoHub: false,
  isHiddenNotification: false,
  hidePcEditor: false,
  defaultHomePage: 'quenzo',
  globalFontSize: 16,
  globalFontWeight: 400,
})
