import * as api from './api.ts'

/** Opens a private live session to the person who holds its link. Tells "ended" when it is over. */
async function redeemLink(sessionId: number, key: string): Promise<string> {
  return (await api.redeemLink(sessionId, key)).status ?? 'ok'
}

/** Private links to live sessions. */
export const useLiveShare = () => ({ redeemLink })
