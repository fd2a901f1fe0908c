import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { isObject } from '../sandbox/isRpcEnvelope.ts'

const storageKey = 'quenzo:app-notification-preferences:v1'

/** Sent on the window after each change of the switches. */
export const APP_NOTIFICATION_PREFERENCES_EVENT = 'quenzo:app-notification-preferences-changed'

export type AppNotificationOutcome =
  'unsupported' | 'disabled' | 'permission-required' | 'shown' | 'rate-limited'

const longest = { label: 120, title: 120, body: 240 }

function readPreferences(): Record<string, unknown> {
  const stored: unknown = safeParse(deviceStorage.get(storageKey) ?? '{}')
  return isObject(stored) ? stored : {}
}

/** A first notification lists the App among those that can be switched off. */
function keepLabel(appId: string, label: string): { isEnabled: boolean } {
  const preferences = readPreferences()
  const known = Object.hasOwn(preferences, appId) ? preferences[appId] : undefined
  const isEnabled = !isObject(known) || known.enabled !== false
  if (!isObject(known) || known.label !== label) {
    const changed = { ...preferences, [appId]: { label, enabled: isEnabled } }
    deviceStorage.set(storageKey, JSON.stringify(changed))
    window.dispatchEvent(new Event(APP_NOTIFICATION_PREFERENCES_EVENT))
  }
  return { isEnabled }
}

const mostPerMinute = 5

/** When each App has shown its last notifications. */
const shownAt = new Map<string, number[]>()

interface AppNotificationOptions {
  appId: string
  appLabel: string
  title: string
  body?: string
  /** Whether the user has granted it. */
  capabilityGranted: boolean
}

/** Shows a notification of the system for an App, unless the user or the browser is against it. */
export function showAppNotification({
  appId,
  appLabel,
  title,
  body,
  capabilityGranted,
}: AppNotificationOptions): AppNotificationOutcome {
  if (!capabilityGranted || !('Notification' in window)) return 'unsupported'
  const { isEnabled } = keepLabel(appId, appLabel.trim().slice(0, longest.label) || appId)
  if (!isEnabled) return 'disabled'
  if (Notification.permission !== 'granted') return 'permission-required'
  const now = Date.now()
  const recent = (shownAt.get(appId) ?? []).filter((time) => time > now - 60_000)
  if (recent.length >= mostPerMinute) return 'rate-limited'
  shownAt.set(appId, [...recent, now])
  new Notification(title.slice(0, longest.title), {
    body: body?.slice(0, longest.body),
    // A newer one replaces the last.
    tag: `quenzo-app:${appId}`,
  })
  return 'shown'
}
