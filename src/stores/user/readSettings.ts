import { compareStructural } from 'mobx'
import type { SettingKey, UserConfig } from '../../contracts/settings/userConfig.ts'
import { LegacyApi } from '../legacyApi/LegacyApi.ts'
import { userSettings } from './userSettings.ts'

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

/** Reads all settings anew: another window or device may have changed them. What is not saved yet stays as it is shown. */
export async function readSettings(): Promise<void> {
  const stored = await LegacyApi.config.list.query()
  const chosen = [...unsaved].map(([key, setting]) => [key, setting.chosen])
  const read: UserConfig = { ...stored, ...Object.fromEntries(chosen) }
  if (!compareStructural(userSettings.value, read)) userSettings.setValue(read)
}
