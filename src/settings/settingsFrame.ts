import type { SettingsTab } from './settingsTabs.tsx'
import type { useSettingsNavigation } from './useSettingsNavigation.ts'

export interface SettingsSearch {
  query: string
  setQuery: (query: string) => void
  openFirst: () => void
}

/** Props of `SettingsDialog` and `SettingsSheet`. */
export interface SettingsFrameProps {
  navigation: ReturnType<typeof useSettingsNavigation>
  selected: SettingsTab | undefined
  /** The tabs that match the search. */
  groups: readonly { label: string; tabs: readonly SettingsTab[] }[]
  search: SettingsSearch
}
