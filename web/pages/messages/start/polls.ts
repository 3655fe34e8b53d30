import { conversations, unreadCount } from '#core/chat/own-conversations.ts'
import { countUnread } from '#core/notifications/api.ts'
import { service } from '#core/page/service.ts'
import { reload } from '../connection/after-connect.ts'
import { socket } from '../connection/connection.ts'
import { state } from '../state.ts'
import { loadMessages } from '../timeline/load.ts'

/** Milliseconds between two looks whether something unread is missing from the list. */
const UNREAD = 15_000
/** The same for the open thread, as long as there is no connection. */
const FALLBACK = 30_000
/** The least time between two reloads because the page is looked at again. */
const COME_BACK = 30_000

async function checkUnread() {
  if (document.hidden) return
  const count = await countUnread(service, 'message').catch(() => undefined)
  if (count !== undefined && count !== unreadCount()) conversations.expire()
}

function checkThread() {
  if (socket.value?.connected) return
  state.socketDisconnected = true
  if (state.selectedConversation && !document.hidden)
    void loadMessages(state.selectedConversation.other_user_id)
}

/** Keeps the page up to date where the connection doesn't; returns what ends that. */
export function startPolls() {
  const polls = [setInterval(checkUnread, UNREAD), setInterval(checkThread, FALLBACK)]
  let cameBackAt = Number.NEGATIVE_INFINITY
  /** A connection may have died unnoticed while nobody looked. */
  function comeBack() {
    if (document.hidden || performance.now() - cameBackAt < COME_BACK) return
    cameBackAt = performance.now()
    void reload()
  }
  // The browser may show the page as it was left long ago.
  const comeBackToLife = ({ persisted }: PageTransitionEvent) => persisted && reload()
  document.addEventListener('visibilitychange', comeBack)
  window.addEventListener('pageshow', comeBackToLife)
  return () => {
    for (const poll of polls) clearInterval(poll)
    document.removeEventListener('visibilitychange', comeBack)
    window.removeEventListener('pageshow', comeBackToLife)
  }
}
