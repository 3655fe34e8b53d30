import { beforeSessionEnd } from '#core/page/session-end.ts'
import { clearReminders } from '../native/local-notifications.ts'
import { hasPlugin, platform, plugin } from '../native/phone.ts'
import { clearDeliveredNotifications } from '../native/push.ts'
import { hasSession } from '../session/check-auth.ts'
import { withdrawToken } from './api.ts'

/** Tokens that the backend has for the person now signed in. Both kinds go with the session. */
export const known = { push: '', voip: '' }

/** Stops this phone from ringing for somebody who signs out. Resolves when the backend has heard of it, or can't. */
export async function removeTokens(accessToken: string | null): Promise<void> {
  // Where somebody else signs in at once, the phone goes on under their name.
  setTimeout(refusePushes)
  const tokens = Object.values(known).filter(Boolean)
  known.push = known.voip = ''
  if (!accessToken) return
  await Promise.allSettled(tokens.map(token => withdrawToken(token, accessToken)))
}

beforeSessionEnd(accessToken => {
  void removeTokens(accessToken)
  // They tell of the person's affairs, and would open for the next one.
  clearDeliveredNotifications()
  void clearReminders()
})

/** The phone does its own part: the backend hears nothing without a network or from a session that it has ended. */
function refusePushes() {
  if (hasSession()) return
  for (const name of ['PushNotifications', 'VoipCall'])
    if (hasPlugin(name))
      plugin<{ unregister(): Promise<void> }>(name)
        .unregister()
        .catch(() => {})
}

/** Android has to ask its push service for that: what failed without a network is made up for. */
export const refuseAgain = () => platform() === 'android' && refusePushes()
window.addEventListener('lu:network-online', refuseAgain)
