import * as api from '#core/live/api.ts'
import type { LiveSessionId } from '#core/records/live.ts'
import { useToast } from '#ui/useToast.ts'
import { useShare } from '../native/share.ts'

const buildUrl = (sessionId: LiveSessionId, token: string): string =>
  `${__SITE_ORIGIN__}/live/session?id=${sessionId}&k=${encodeURIComponent(token)}`

interface ShareLink {
  token: string
  url: string
}
const linkOf = (sessionId: LiveSessionId, reply: { token?: string } | null): ShareLink | null =>
  reply?.token ? { token: reply.token, url: buildUrl(sessionId, reply.token) } : null

/** The link to a private session of one's own; null when the server gives none. */
const createShareLink = async (sessionId: LiveSessionId) =>
  linkOf(sessionId, await api.fetchShareToken(sessionId))
/** A new one. The old one lets nobody in any more. */
const resetShareLink = async (sessionId: LiveSessionId) =>
  linkOf(sessionId, await api.resetShareToken(sessionId))

/** False when there is no link to share. Somebody who closes the sheet again has not failed. */
async function sharePrivateLink(sessionId: LiveSessionId): Promise<boolean> {
  const link = await createShareLink(sessionId)
  if (!link) return false
  const outcome = await useShare().shareLink({
    title: 'Join my private live',
    url: link.url,
    dialogTitle: 'Share private link',
  })
  if (outcome === 'copied') useToast().showOnce('Private link copied', 'success')
  return true
}

/** Opens a private live session to the person who holds its link. Tells "ended" when it is over. */
async function redeemLink(sessionId: number, key: string): Promise<string> {
  return (await api.redeemLink(sessionId, key))?.status ?? 'ok'
}

/** Private links to live sessions. No request or sheet that fails is caught here: the caller tells the person. */
export const useLiveShare = () => ({
  buildUrl,
  createShareLink,
  resetShareLink,
  sharePrivateLink,
  redeemLink,
})
