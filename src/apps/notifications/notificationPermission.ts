/** Returns the browser's permission for notifications. Some phone browsers don't support them. */
export const appNotificationPermission = (): NotificationPermission | 'unsupported' =>
  'Notification' in window ? Notification.permission : 'unsupported'

export const requestAppNotificationPermission = async (): Promise<NotificationPermission | 'unsupported'> =>
  'Notification' in window ? Notification.requestPermission() : 'unsupported'
