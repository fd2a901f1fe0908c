import type { ReactNode } from 'react'
import {
  AboutSettings,
  AiSettings,
  BlogSettingsPage,
  ExportPanel,
  ImportPage,
  ToolbarSettings,
} from '../screens/settingsPanels.ts'
import type { FlatIconName } from '../ui/icons/flatIconNames.ts'
import { onDemand } from '../ui/onDemand.tsx'
import { BasicInformationSettings } from './account/BasicInformationSettings.tsx'
import { SidebarCustomizationSettings } from './navigation/SidebarCustomizationSettings.tsx'
import { NotificationSettings } from './notifications/NotificationSettings.tsx'
import { PreferenceSettings } from './preferences/PreferenceSettings.tsx'
import { AccessTokenSettings } from './tokens/AccessTokenSettings.tsx'
import { CliSettings } from './tokens/CliSettings.tsx'

// On demand: only administrators see these.
const UserListSettings = onDemand(
  async () => (await import('./administration/UserListSettings.tsx')).UserListSettings,
)
const HttpProxySettings = onDemand(
  async () => (await import('./administration/HttpProxySettings.tsx')).HttpProxySettings,
)
const StorageSettings = onDemand(
  async () => (await import('./administration/StorageSettings.tsx')).StorageSettings,
)
const MusicSettings = onDemand(async () => (await import('./administration/MusicSettings.tsx')).MusicSettings)
const ArchiveScheduleSetting = onDemand(
  async () => (await import('./administration/ArchiveScheduleSetting.tsx')).ArchiveScheduleSetting,
)
const SsoSettings = onDemand(async () => (await import('./administration/SsoSettings.tsx')).SsoSettings)

export interface SettingsTab {
  /** The `tab` parameter of the address. */
  key: string
  /** A translation key. */
  title: string
  icon: FlatIconName
  component: ReactNode
  /** Only super administrators see it. */
  requireAdmin?: boolean
  /** On wide screens, only a search lists it. */
  isSearchedOnWide?: boolean
  /** Only the desktop application has it. */
  isDesktopOnly?: boolean
  /** Additional search terms: translation keys and plain words. */
  keywords: readonly string[]
}

/** All tabs, in the order of the search results. */
export const settingsTabs: readonly SettingsTab[] = [
  {
    key: 'basic',
    title: 'basic-information',
    icon: 'user',
    component: <BasicInformationSettings />,
    keywords: [
      'basic',
      'information',
      '基本信息',
      '基础设置',
      'nickname',
      'username',
      'avatar',
      'email',
      'password',
      'account-security',
      '账号',
      'two-factor-authentication',
      'delete-account',
      'replay-onboarding',
      'logout',
      '注销',
      '註銷',
      'allow-register',
      'webhook',
    ],
  },
  {
    key: 'prefer',
    title: 'preference',
    icon: 'settings',
    component: <PreferenceSettings />,
    keywords: [
      'preference',
      'theme',
      'language',
      'font',
      '偏好设置',
      '主题',
      '语言',
      '字体',
      'appearance-and-language',
      'font-size',
      'font-style',
      'card-display-thresholds',
      'custom-background-url',
      'theme-color',
      'theme-color-setting-description',
      'theme-setting-description',
      'icon-animations',
      'mobile-bottom-navigation',
      'hide-comments-in-card',
      'page-size',
      'color',
      '颜色',
      'dark mode',
      '深色模式',
      '夜间模式',
      '夜間模式',
    ],
  },
  {
    key: 'notifications',
    title: 'notification-settings',
    icon: 'notification',
    component: <NotificationSettings />,
    keywords: ['notification', 'notice', '通知', '提醒', '重新显示', 'hide-notification', 'webhook', 'push'],
  },
  {
    key: 'blog',
    title: 'personal-blog',
    icon: 'document',
    component: <BlogSettingsPage embedded />,
    isSearchedOnWide: true,
    keywords: [
      'blog',
      'publication',
      'share',
      '博客',
      '主页',
      '发布',
      'custom-domain',
      'comments',
      'profile-name',
      'short-introduction',
      'custom-css',
    ],
  },
  {
    key: 'sidebar',
    title: 'sidebar-customization',
    icon: 'sidebar',
    component: <SidebarCustomizationSettings />,
    keywords: [
      'sidebar',
      'nav',
      'order',
      'hide',
      '侧边栏',
      '导航',
      '排序',
      '显隐',
      '自定义',
      'desktop-sidebar',
      'mobile',
      'navigation',
    ],
  },
  {
    key: 'cli',
    title: 'Quenzo CLI',
    icon: 'code',
    component: <CliSettings />,
    keywords: ['cli', 'agent', 'skills', 'terminal', '命令行', 'installation', 'api-endpoint'],
  },
  {
    key: 'tokens',
    title: 'access-tokens',
    icon: 'key',
    component: <AccessTokenSettings />,
    keywords: [
      'token',
      'tokens',
      'api',
      'access',
      '令牌',
      '访问令牌',
      '權杖',
      'create-token',
      'expired',
      'permission',
    ],
  },
  {
    key: 'hotkey',
    title: 'hotkeys',
    icon: 'keyboard',
    component: <ToolbarSettings />,
    isDesktopOnly: true,
    keywords: ['hotkey', 'shortcut', 'keyboard', 'desktop', '快捷键', '热键', '桌面'],
  },
  {
    key: 'user',
    title: 'user-list',
    icon: 'user-add',
    component: <UserListSettings />,
    requireAdmin: true,
    keywords: ['user', 'users', '用户', '用户列表', 'administrator', 'create-user', 'password', 'role'],
  },
  {
    key: 'ai',
    title: 'ai',
    icon: 'ai-flat',
    component: <AiSettings />,
    keywords: [
      'ai',
      'artificial intelligence',
      '人工智能',
      'model',
      '模型',
      'provider',
      '供应商',
      '厂商',
      'api-key',
      'base-url',
      'embedding-model',
      'semantic-search',
      'web-search',
      'search-provider',
      'Tavily',
      'Exa',
      'Brave',
      'SerpApi',
      'transcription',
      'image-generation',
      'usage',
    ],
  },
  {
    key: 'httpproxy',
    title: 'http-proxy',
    icon: 'compass',
    component: <HttpProxySettings />,
    requireAdmin: true,
    keywords: ['proxy', 'http', 'connection', '代理', 'HTTP代理', 'host', 'port', 'authentication'],
  },
  {
    key: 'task',
    title: 'schedule-task',
    icon: 'clock',
    component: <ArchiveScheduleSetting />,
    requireAdmin: true,
    keywords: ['task', 'schedule', '任务', '定时任务', 'cron', 'scheduled', 'rebuild', 'embedding-index'],
  },
  {
    key: 'storage',
    title: 'storage',
    icon: 'database',
    component: <StorageSettings />,
    requireAdmin: true,
    keywords: [
      'storage',
      'database',
      '存储',
      '数据库',
      'S3',
      'local',
      'bucket',
      'endpoint',
      'access-key-id',
      'access-key-secret',
      'region',
    ],
  },
  {
    key: 'music',
    title: 'music-settings',
    icon: 'audio',
    component: <MusicSettings />,
    requireAdmin: true,
    keywords: ['music', '音乐设置', 'spotify', 'consumer-key', 'consumer-secret'],
  },
  {
    key: 'import',
    title: 'import',
    icon: 'download',
    component: <ImportPage />,
    keywords: ['import', 'data', '导入', '数据导入', 'backup-file', 'markdown', 'JSON'],
  },
  {
    key: 'sso',
    title: 'sso-settings',
    icon: 'shield-check',
    component: <SsoSettings />,
    requireAdmin: true,
    keywords: [
      'sso',
      'single sign on',
      '单点登录',
      'OAuth',
      'OIDC',
      'client-id',
      'client-secret',
      'authorization-url',
    ],
  },
  {
    key: 'export',
    title: 'export',
    icon: 'upload',
    component: <ExportPanel />,
    keywords: [
      'export',
      'data',
      '导出',
      '数据导出',
      'markdown',
      'date',
      'tag',
      'scope',
      'backup',
      '备份',
      '備份',
    ],
  },
  {
    key: 'about',
    title: 'about',
    icon: 'info',
    component: <AboutSettings />,
    keywords: [
      'about',
      'information',
      '关于',
      '信息',
      'version',
      'GitHub',
      'Discord',
      'documentation',
      'third-party-software-licenses',
      'cache',
    ],
  },
]

interface SettingsGroup {
  label: string
  keys: readonly string[]
}

/** The sections of the list. Inside each, tabs keep the order of `settingsTabs`. */
export const settingsGroups: readonly SettingsGroup[] = [
  { label: 'settings-account', keys: ['basic', 'prefer', 'notifications', 'sidebar', 'hotkey'] },
  { label: 'settings-features', keys: ['blog', 'ai', 'cli', 'tokens', 'import', 'export'] },
  { label: 'settings-workspace', keys: ['user', 'httpproxy', 'task', 'storage', 'music', 'sso'] },
  { label: 'settings-product', keys: ['about'] },
]
