import { LATER } from '#core/page/service.ts'
import { useApi } from '../session/useApi.ts'

const ADDRESS = '/api/notifications/device-token'

export const sendToken = (token: string, platform: 'ios' | 'android' | 'ios_voip') =>
  useApi().post(ADDRESS, { token, platform }, LATER)

/**
 * Takes a phone's token back from whoever signs out. Past the shared helper, which would send it later without a
 * network: for the next person, perhaps.
 */
export const withdrawToken = (token: string, accessToken: string) =>
  fetch(`${window.AppConfig?.API_BASE_URL ?? ''}${ADDRESS}?token=${encodeURIComponent(token)}`, {
    method: 'DELETE',
    keepalive: true,
    headers: { Authorization: `Bearer ${accessToken}` },
  })
