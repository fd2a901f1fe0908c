/** Whether the browser lets this page show notifications of the system. Phones' browsers may have none. */
export const getNotificationPermission = (): NotificationPermission | 'unsupported' =>
  'Notification' in window ? Notification.permission : 'unsupported'

export const requestNotificationPermission = async (): Promise<NotificationPermission | 'unsupported'> =>
  'Notification' in window ? Notification.requestPermission() : 'unsupported'
