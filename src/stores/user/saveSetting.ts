import type { SettingKey } from '../../contracts/settings/userConfig.ts'
import { createUnloadSwitch } from '../../platform/askBeforeUnload.ts'
import { storeSetting, type Unsaved, unsaved } from './loadSettings.ts'
import { readSettings, userSettings } from './userSettings.ts'

/** On a slow connection, the last choices would be lost, although they look saved. */
const askAboutUnsaved = createUnloadSwitch()

interface SaveOptions {
  /** Keeps the new value on screen after a failure. */
  staysShown?: boolean
  /** For a setting that holds several options: those that were chosen. Another window may have changed the others. */
  options?: string[]
}

/**
 * Shows a setting at once and saves it. Neither the response nor a failure touches other settings, or what was chosen
 * since. Rejects after a failure, with the old value restored.
 */
export async function saveSetting(
  key: SettingKey,
  value: unknown,
  { staysShown = false, options }: SaveOptions = {},
): Promise<void> {
  // One key alone would look like all settings, with defaults for the others.
  if (!userSettings.value) await userSettings.enqueue()
  const last = Promise.resolve()
  const setting: Unsaved = unsaved.get(key) ?? { saved: userSettings.value?.[key], chosen: value, last }
  unsaved.set(key, setting)
  setting.chosen = value
  askAboutUnsaved(true)
  show(key, value)
  if (options) setting.options = [...new Set([...(setting.options ?? []), ...options])]
  setting.next ??= setting.last.then(() => send(key, setting))
  setting.last = setting.next.catch(() => {})
  try {
    await setting.next
  } catch (error) {
    if (!staysShown && !unsaved.has(key)) {
      show(key, setting.saved)
      // Only the answer may have been lost.
      readSettings().catch(() => {})
    }
    throw error
  }
}

async function send(key: SettingKey, setting: Unsaved): Promise<void> {
  const { chosen: value, options } = setting
  setting.next = undefined
  setting.options = undefined
  try {
    const stored = await storeSetting({ key, value, options })
    setting.saved = stored[key]
    if (!setting.next) show(key, setting.saved)
  } finally {
    if (!setting.next) unsaved.delete(key)
    askAboutUnsaved(unsaved.size > 0)
  }
}

function show(key: SettingKey, value: unknown) {
  userSettings.setValue({ ...userSettings.value, [key]: value })
}
