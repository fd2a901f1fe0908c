import { normalizePath } from '../../../platform/trailingSlash.ts'

/** What the settings keep in their history entries. */
interface SettingsEntry {
  /** The page below the settings, to which they return. */
  settingsFrom: string
  /** That page's entry comes before this one. */
  settingsCanGoBack: boolean
  /** On phones: the entry before this one is the list of all settings. */
  fromSettingsList: boolean
}

export const isSettingsPath = (path: string) => normalizePath(path) === '/settings'

/** Reads the state of a history entry, which may be missing or that of another page. */
export function settingsEntry(state: unknown): SettingsEntry {
  const { settingsFrom, settingsCanGoBack, fromSettingsList }: Partial<Record<keyof SettingsEntry, unknown>> =
    typeof state === 'object' && state !== null ? state : {}
  const isPage =
    typeof settingsFrom === 'string' && settingsFrom.startsWith('/') && !settingsFrom.startsWith('/settings')
  return {
    settingsFrom: isPage ? settingsFrom : '/',
    settingsCanGoBack: settingsCanGoBack === true,
    fromSettingsList: fromSettingsList === true,
  }
}

/** The state for a navigation, which is that of its caller unless it opens the settings above another page. */
export const stateFor = (
  to: string,
  { pathname, search }: { pathname: string; search: string },
  state: unknown,
) =>
  to.startsWith('/settings') && !isSettingsPath(pathname)
    ? { settingsFrom: pathname + search, settingsCanGoBack: true }
    : state
