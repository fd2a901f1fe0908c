import { isObject } from '../../contracts/isObject.ts'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { compareNames } from '../../texts/compareNames.ts'
import { owned } from '../../transport/session/deviceOwner.ts'
import { appNotificationsKey } from '../contributions/forgetAppTitles.ts'

const { storageKey } = owned(appNotificationsKey)

/** Dispatched on the window after each change. */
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
  const stored: unknown = safeParse(deviceStorage.get(storageKey()) ?? '{}')
  return isObject(stored) ? stored : {}
}

/** Lists all Apps that have tried to show notifications. Each one is enabled until the user disables it. */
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
  if (!deviceStorage.set(storageKey(), JSON.stringify(changed))) return
  window.dispatchEvent(new Event(APP_NOTIFICATION_PREFERENCES_EVENT))
}

/** Updates the name of a listed App, for example after a change of the language. */
export function renameAppNotificationLabel(appId: string, label: string) {
  const known = listAppNotificationPreferences().find((other) => other.appId === appId)
  const name = label.trim() && cleanLabel(appId, label)
  if (known && name && known.label !== name) setAppNotificationsEnabled(appId, name, known.enabled)
}

/** Adds an App to the list or updates its name. Returns whether its notifications are enabled. */
export function registerAppNotifications(appId: string, appLabel: string): boolean {
  const label = cleanLabel(appId, appLabel)
  const known = listAppNotificationPreferences().find((other) => other.appId === appId)
  const enabled = known?.enabled ?? true
  if (known?.label !== label) setAppNotificationsEnabled(appId, label, enabled)
  return enabled
}
