import type { PushNotificationsPlugin } from '@capacitor/push-notifications'
import { hasPlugin, plugin } from './phone.ts'

/** Takes away what the phone still lists of the app's notifications. */
export function clearDeliveredNotifications(): void {
  if (hasPlugin('PushNotifications'))
    plugin<PushNotificationsPlugin>('PushNotifications')
      .removeAllDeliveredNotifications()
      .catch(() => {})
}
