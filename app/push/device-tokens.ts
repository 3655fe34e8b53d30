import { hasPlugin, platform, plugin } from '../native/phone.ts'
import { hasSession } from '../session/check-auth.ts'
import { useApi } from '../session/useApi.ts'

const ADDRESS = '/api/notifications/device-token'

/** Tokens that the backend has for the person now signed in. Both kinds go with the session. */
export const known = { push: '', voip: '' }

export const sendToken = (token: string, platform: 'ios' | 'android' | 'ios_voip') =>
  useApi().post(ADDRESS, { token, platform })

/** Stops this phone from ringing for somebody who has signed out. */
export function removeTokens(accessToken: string | null) {
  // Where somebody else signs in at once, the phone goes on under their name.
  setTimeout(refusePushes)
  const tokens = Object.values(known).filter(Boolean)
  known.push = known.voip = ''
  if (!accessToken) return
  // Past the shared helper, which would send it later without a network: for the next person, perhaps.
  for (const token of tokens)
    fetch(`${window.AppConfig?.API_BASE_URL ?? ''}${ADDRESS}?token=${encodeURIComponent(token)}`, {
      method: 'DELETE',
      keepalive: true,
      headers: { Authorization: `Bearer ${accessToken}` },
    }).catch(() => {})
}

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
