import { desktopShell } from '../../platform/desktopShell.ts'

export const COMPANION_ACTIVITY_EVENT = 'quenzo:companion-activity'

/** Notifies the companion of user activity, both in this window and in its own. */
export function notifyCompanionActivity() {
  window.dispatchEvent(new Event(COMPANION_ACTIVITY_EVENT))
  desktopShell()?.refreshCompanion?.()
}
