import type { SettingsTab } from './settingsTabs.tsx'
import type { useSettingsNavigation } from './useSettingsNavigation.ts'

export interface SettingsSearch {
  query: string
  setQuery: (query: string) => void
  openFirst: () => void
}

/** What the two layouts of the settings get: a dialog on wide screens, a sheet on phones. */
export interface SettingsFrameProps {
  navigation: ReturnType<typeof useSettingsNavigation>
  selected: SettingsTab | undefined
  /** The tabs that the search has found. */
  groups: readonly { label: string; tabs: readonly SettingsTab[] }[]
  search: SettingsSearch
}
