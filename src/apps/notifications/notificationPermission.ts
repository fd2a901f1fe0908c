/** Whether the browser lets this page show notifications of the system. Phones' browsers may have none. */
export const appNotificationPermission = (): NotificationPermission | 'unsupported' =>
  'Notification' in window ? Notification.permission : 'unsupported'

export const requestAppNotificationPermission = async (): Promise<NotificationPermission | 'unsupported'> =>
  'Notification' in window ? Notification.requestPermission() : 'unsupported'
