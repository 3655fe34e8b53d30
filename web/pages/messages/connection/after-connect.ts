import type { UnreadCount } from '#core/records/chat.ts'
import { sending } from '../composer/outgoing.ts'
import { loadConversations, totalUnreadCount, updateUnreadBadge } from '../conversations/list.ts'
import { fetchPartnerStatus } from '../conversations/presence.ts'
import { state } from '../state.ts'
import { loadMessages } from '../timeline/load.ts'

/** Connections and requests to read anew come in bursts: that is done once, so many milliseconds after the last. */
const SETTLE = 1500

let waiting: ReturnType<typeof setTimeout> | undefined

/** Reads anew what may have changed without a connection. */
export function catchUp() {
  state.socketDisconnected = false
  const partner = state.selectedConversation?.other_user_id
  if (partner) void fetchPartnerStatus(partner)
  sending.resume()
  // The page is asking for everything anyway.
  if (state.loading) return
  clearTimeout(waiting)
  waiting = setTimeout(reload, SETTLE)
}

let counting: ReturnType<typeof setTimeout> | undefined

/** The rows' own counts are what the dots follow. What was read on another device is missing in them. */
export function hearUnreadCount(news: UnreadCount | undefined) {
  updateUnreadBadge()
  const count = news?.unread_count
  if (typeof count !== 'number') return
  clearTimeout(counting)
  // By then this page has counted what was read in it.
  counting = setTimeout(() => {
    if (totalUnreadCount() > count) void loadConversations()
  }, SETTLE)
}

export function stopCatchingUp() {
  clearTimeout(waiting)
  clearTimeout(counting)
}

/** The list and the open thread. */
export function reload() {
  const partner = state.selectedConversation?.other_user_id
  return Promise.all([loadConversations(), partner && loadMessages(partner)])
}
