/*
 * Connects pushes to the router, starts registering, and on iOS sets up calls, too.
 */
import type { Router } from 'vue-router'
import { platform } from '../native/phone.ts'
import { refuseAgain } from './device-tokens.ts'
import { usePushNotifications } from './usePushNotifications.ts'

/** For the person who is signed in now, if any. */
export async function startPush(router: Router, mayAsk = true): Promise<void> {
  const push = usePushNotifications()
  // Comes before registering, because a tap opens nothing while there is no router.
  push.setRouter(router)
  void push.register(mayAsk)
  refuseAgain()
  if (platform() !== 'ios') return
  const { useVoipPush } = await import('./useVoipPush.ts')
  await useVoipPush().init()
}
