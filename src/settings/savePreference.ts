import { runWithToast, succeedsWithToast } from '../stores/notes/runWithToast.ts'
import { saveSetting } from '../stores/user/saveSetting.ts'

/** Saves a setting whose effect is visible. Only a refusal shows a message, and leaves what was chosen on screen. */
export const savePreference = (key: string, value: unknown) =>
  runWithToast(saveSetting(key, value, true), { autoAlert: false })

/** Saves a setting whose effect is elsewhere, and says so. A refusal puts the control back. */
export const saveWithToast = (key: string, value: unknown) => succeedsWithToast(saveSetting(key, value))
