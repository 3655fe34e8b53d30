import { useApi } from '../session/useApi.ts'

/** Opens a private live session to the person who holds its link. Tells "ended" when it is over. */
async function redeemLink(sessionId: number, key: string): Promise<string> {
  const path = `/api/live/sessions/${sessionId}/redeem-link`
  return (await useApi().post<{ status?: string }>(path, { token: key })).status ?? 'ok'
}

/** Private links to live sessions. */
export const useLiveShare = () => ({ redeemLink })
