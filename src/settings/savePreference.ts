import type { SettingKey } from '../contracts/settings/userConfig.ts'
import { runWithToast, succeedsWithToast } from '../stores/notes/runWithToast.ts'
import { saveSetting } from '../stores/user/saveSetting.ts'

/** Saves a setting whose effect is visible, so only a failure shows a toast. The new value stays on screen either way. */
export const savePreference = (key: SettingKey, value: unknown) =>
  runWithToast(saveSetting(key, value, { staysShown: true }), { autoAlert: false })

/** Saves a setting and shows a toast. After a failure, the control returns to the old value. */
export const saveWithToast = (key: SettingKey, value: unknown) => succeedsWithToast(saveSetting(key, value))

/** Saves what was typed. Only a failure shows a toast, since the field keeps its text. */
export const saveText = (key: SettingKey, value: unknown) =>
  succeedsWithToast(saveSetting(key, value), { autoAlert: false })
