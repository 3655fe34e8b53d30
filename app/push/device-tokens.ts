import { sessionKeys } from '#core/storage/session.ts'
import { useApi } from '../session/useApi.ts'

const ADDRESS = '/api/notifications/device-token'

/** Tokens that the backend has for the person now signed in. Both kinds go with the session. */
export const known = { push: '', voip: '' }

export const hasSession = () => !!localStorage.getItem(sessionKeys.accessToken)

export const sendToken = (token: string, platform: 'ios' | 'android' | 'ios_voip') =>
  useApi().post(ADDRESS, { token, platform })

/** Stops this phone from ringing for somebody who has signed out. */
export function removeTokens(accessToken: string | null) {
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
