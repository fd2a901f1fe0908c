import { registerAppNotifications } from './appNotificationPreferences.ts'
import { appNotificationPermission } from './notificationPermission.ts'

export type AppNotificationOutcome =
  'unsupported' | 'disabled' | 'permission-required' | 'shown' | 'rate-limited'

const longest = { title: 120, body: 240 }
const mostPerMinute = 5

/** The times of each App's last notifications. */
const shownAt = new Map<string, number[]>()

interface AppNotificationOptions {
  appId: string
  appLabel: string
  title: string
  body?: string
  /** Whether the user has granted it. */
  capabilityGranted: boolean
}

/** Shows a system notification for an App if the user and the browser allow it. */
export function showAppNotification({
  appId,
  appLabel,
  title,
  body,
  capabilityGranted,
}: AppNotificationOptions): AppNotificationOutcome {
  const permission = appNotificationPermission()
  if (!capabilityGranted || permission === 'unsupported') return 'unsupported'
  if (!registerAppNotifications(appId, appLabel)) return 'disabled'
  if (permission !== 'granted') return 'permission-required'
  const now = Date.now()
  const recent = (shownAt.get(appId) ?? []).filter((time) => time > now - 60_000)
  if (recent.length >= mostPerMinute) return 'rate-limited'
  try {
    new Notification(title.slice(0, longest.title), {
      body: body?.slice(0, longest.body),
      // A new notification replaces the last one of the App.
      tag: `quenzo-app:${appId}`,
    })
  } catch {
    // On Android, browsers that ask for the desktop page have a constructor that throws.
    return 'unsupported'
  }
  shownAt.set(appId, [...recent, now])
  return 'shown'
}
