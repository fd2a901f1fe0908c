import { desktopShell } from '../../platform/desktopShell.ts'

export const COMPANION_ACTIVITY_EVENT = 'quenzo:companion-activity'

/** Tells the companion that its user has done something, in this window and in the one of its own. */
export function notifyCompanionActivity() {
  window.dispatchEvent(new Event(COMPANION_ACTIVITY_EVENT))
  desktopShell()?.refreshCompanion?.()
}
