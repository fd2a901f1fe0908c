import { defaultUserConfig, type SettingKey, type UserConfig } from '../../contracts/settings/userConfig.ts'
import { apiClient } from '../../transport/apiClient.ts'

/** A setting that differs from what the service has. */
export interface Unsaved {
  /** The value that the service is known to have. */
  saved: unknown
  /** The last choice. */
  chosen: unknown
  /** Sends the last choice. It waits for the request before it, which could otherwise arrive later. */
  next?: Promise<void>
  last: Promise<unknown>
  /** What the next request is about, for a setting that holds several options. */
  options?: string[]
}

export const unsaved = new Map<SettingKey, Unsaved>()

let savedCount = 0

/** Saves a setting at the service, which answers with all that it has. */
export async function storeSetting(sent: { key: string; value: unknown; options?: string[] }) {
  const stored = await apiClient.config.set.mutate(sent)
  savedCount += 1
  return stored
}

/** The user's settings, with what is not saved yet. */
export async function loadSettings(): Promise<UserConfig> {
  const savedBefore = savedCount
  const stored = await apiClient.config.get.query()
  // The response may be older than what was saved meanwhile, and would undo it.
  if (savedCount !== savedBefore) return loadSettings()
  const chosen = [...unsaved].map(([key, setting]) => [key, setting.chosen])
  return { ...defaultUserConfig(), ...stored, ...Object.fromEntries(chosen) }
}
