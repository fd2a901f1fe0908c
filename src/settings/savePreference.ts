import { runWithToast } from '../stores/notes/runWithToast.ts'
import { saveSetting } from '../stores/user/saveSetting.ts'

/** Saves a setting whose effect is visible. Only a refusal shows a message, and leaves what was chosen on screen. */
export const savePreference = (key: string, value: unknown) =>
  runWithToast(saveSetting(key, value, true), { autoAlert: false })

/** Saves a setting whose effect is elsewhere, and says so. A refusal puts the control back. */
export const saveWithToast = (key: string, value: unknown) =>
  // Only a result is reported as a success.
  runWithToast(saveSetting(key, value).then(() => true))
