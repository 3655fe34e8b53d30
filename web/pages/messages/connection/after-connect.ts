import { sendAllWaiting } from '../composer/deliver.ts'
import { loadConversations } from '../conversations/list.ts'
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
  sendAllWaiting()
  // The page is asking for everything anyway.
  if (state.loading) return
  clearTimeout(waiting)
  waiting = setTimeout(reload, SETTLE)
}
export const stopCatchingUp = () => clearTimeout(waiting)

/** The list and the open thread. */
export function reload() {
  const partner = state.selectedConversation?.other_user_id
  return Promise.all([loadConversations(), partner && loadMessages(partner)])
}
