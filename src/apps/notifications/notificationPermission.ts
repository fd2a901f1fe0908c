/** Chromium on Android has the interface, but can't show anything by it: the constructor always throws. */
const isSupported = () => 'Notification' in window && !/Android.*Chrome/.test(navigator.userAgent)

/** Returns the browser's permission for notifications. Some phone browsers don't support them. */
export const appNotificationPermission = (): NotificationPermission | 'unsupported' =>
  isSupported() ? Notification.permission : 'unsupported'

export const requestAppNotificationPermission = async (): Promise<NotificationPermission | 'unsupported'> =>
  isSupported() ? Notification.requestPermission() : 'unsupported'
