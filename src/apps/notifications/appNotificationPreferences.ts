import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { compareNames } from '../../texts/compareNames.ts'
import { isObject } from '../sandbox/isRpcEnvelope.ts'

const storageKey = 'quenzo:app-notification-preferences:v1'

/** Sent on the window after each write. */
export const APP_NOTIFICATION_PREFERENCES_EVENT = 'quenzo:app-notification-preferences-changed'

const longestLabel = 120

export interface AppNotificationPreference {
  appId: string
  label: string
  enabled: boolean
}

const cleanLabel = (appId: string, label: unknown) =>
  (typeof label === 'string' && label.trim().slice(0, longestLabel)) || appId

function readPreferences(): Record<string, unknown> {
  const stored: unknown = safeParse(deviceStorage.get(storageKey) ?? '{}')
  return isObject(stored) ? stored : {}
}

/** The Apps that have notified, or tried to. Each is on until the user switches it off. */
export const listAppNotificationPreferences = (): AppNotificationPreference[] =>
  Object.entries(readPreferences())
    .flatMap(([appId, stored]) =>
      /^[a-z][a-z\d.-]{2,127}$/.test(appId) && isObject(stored)
        ? { appId, label: cleanLabel(appId, stored.label), enabled: stored.enabled !== false }
        : [],
    )
    .sort((a, b) => compareNames(a.label, b.label))

export function setAppNotificationsEnabled(appId: string, label: string, enabled: boolean) {
  const changed = { ...readPreferences(), [appId]: { label: cleanLabel(appId, label), enabled } }
  if (!deviceStorage.set(storageKey, JSON.stringify(changed))) return
  window.dispatchEvent(new Event(APP_NOTIFICATION_PREFERENCES_EVENT))
}

/** Shows an App that is in the list already under its name in the user's language. */
export function renameAppNotificationLabel(appId: string, label: string) {
  const known = listAppNotificationPreferences().find((other) => other.appId === appId)
  const name = label.trim() && cleanLabel(appId, label)
  if (known && name && known.label !== name) setAppNotificationsEnabled(appId, name, known.enabled)
}

/** Keeps the App in the list under its latest name. Returns whether it may notify. */
export function registerAppNotifications(appId: string, appLabel: string): boolean {
  const label = cleanLabel(appId, appLabel)
  const known = listAppNotificationPreferences().find((other) => other.appId === appId)
  const enabled = known?.enabled ?? true
  if (known?.label !== label) setAppNotificationsEnabled(appId, label, enabled)
  return enabled
}
