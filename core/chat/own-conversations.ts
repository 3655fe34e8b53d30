import type { Listeners } from '../globals/realtime.ts'
import { reading } from '../page/reading.ts'
import type { ConversationSummary } from '../records/chat.ts'
import * as api from './api.ts'
import {
  type Conversations,
  caughtUp,
  countUnread,
  findConversation,
  type MessageNews,
  withChange,
  withFirst,
  withMessage,
} from './conversations.ts'

/** Milliseconds after which what is being read in this window has been counted here, too. */
const SETTLE = 1500

/** Everybody with whom the signed-in person talks, the latest first: the same for every screen. */
export const conversations = reading<Conversations>(api.fetchConversations)
const known = () => conversations.value.value ?? []
export const conversationWith = (userId: unknown) => findConversation(known(), userId)
export const unreadCount = () => countUnread(known())

export const changeConversation = (userId: unknown, change: Partial<ConversationSummary>) =>
  conversations.change(list => withChange(list, userId, change))

/** A message has come, or went out from somewhere. */
export function showMessage(news: MessageNews) {
  const shown = conversations.value.value
  const next = shown && withMessage(shown, news)
  // Only the service knows whose conversation that is.
  if (!next) return conversations.expire()
  conversations.change(now => (now === shown ? next : caughtUp(now, news)))
}

/** Something was sent to somebody. Whoever isn't in the list yet gets the given row, if any. */
export const showSent = (preview: string, to: number, row?: Omit<ConversationSummary, `last_${string}`>) =>
  conversations.change(list => {
    const talk = findConversation(list, to) ?? row
    const last = { last_message_content: preview, last_message_time: new Date().toISOString() }
    return talk ? withFirst(list, { ...talk, ...last }) : list
  })

let counting: ReturnType<typeof setTimeout> | undefined
/** To be heard on the connection. */
export const conversationEvents: Listeners = {
  // What was told before is missing.
  connect: conversations.expire,
  sync_required: conversations.expire,
  call_log_notification: conversations.expire,
  // It may be the one that the list shows.
  message_deleted: conversations.expire,
  unread_count(news) {
    const count = news?.unread_count
    if (typeof count !== 'number') return
    if (!count) conversations.change(list => list.map(talk => ({ ...talk, unread_count: 0 })))
    clearTimeout(counting)
    // Read on another device: only the service knows whose messages those were.
    counting = setTimeout(() => unreadCount() > count && conversations.expire(), SETTLE)
  },
}
