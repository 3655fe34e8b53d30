import { loadScheduledMessages } from '../composer/later.ts'
import { sending } from '../composer/outgoing.ts'
import { fetchPartnerStatus } from '../conversations/presence.ts'
import { state } from '../state.ts'
import { loadMessages } from '../timeline/load.ts'

/** Connections and requests to read anew come in bursts: the thread is read once, so many milliseconds after the last. */
const SETTLE = 1500

let waiting: ReturnType<typeof setTimeout> | undefined

/** Reads anew what may have changed in the open conversation without a connection. */
export function catchUp() {
  state.socketDisconnected = false
  sending.resume()
  const partner = state.selectedConversation?.other_user_id
  // Whatever is opened later is read then.
  if (!partner) return
  void fetchPartnerStatus(partner)
  clearTimeout(waiting)
  waiting = setTimeout(reload, SETTLE)
}

export const stopCatchingUp = () => clearTimeout(waiting)

/** The open thread, with what the service will send later: another device may have called it off. */
export function reload() {
  const { selectedConversation: open } = state
  if (open) return Promise.all([loadMessages(open.other_user_id), loadScheduledMessages(open)])
}
