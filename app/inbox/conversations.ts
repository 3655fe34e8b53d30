import {
  type Conversations,
  caughtUp,
  countUnread,
  findConversation,
  type MessageNews,
  withFirst,
  withMessage,
} from '#core/chat/conversations.ts'
import { previewTextForMessage } from '#core/chat/preview.ts'
import type { ChatMessage, ConversationSummary } from '#core/records/chat.ts'
import { personal, shallowPersonal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { countMessages } from '../shell/tab-counts.ts'
import { fetchConversations } from './api.ts'
import { isReading } from './is-reading.ts'

/** Everybody with whom the signed-in person talks, the latest first: one list for the inbox and the chat. */
export const sharedConversations = shallowPersonal<Conversations>(() => [])
/** When the backend was last heard about it, in milliseconds since the epoch; 0 for never. */
export const sharedConversationsLoadedAt = personal(() => 0)

const newsOf = (message: ChatMessage): MessageNews => ({
  message,
  preview: previewTextForMessage({ ...message, is_mine: !!message.is_echo }),
  isReading: isReading(message.sender_id),
})

/** What came since the oldest question that is still open: its answer may not know of it. */
let heard: MessageNews[] = []
let open = 0
let asked = 0
/** The latest question that was answered: an older answer that comes after it is out of date. */
let answered = 0

/** Reads the list anew. Tells whether that went well; a failure leaves it as it is. */
export async function loadConversations(): Promise<boolean> {
  const question = ++asked
  const known = heard.length
  const isSame = sameSession()
  open++
  try {
    const reply = await fetchConversations()
    if (isSame() && question > answered) {
      answered = question
      sharedConversations.value = caughtUp(reply, heard.slice(known))
      sharedConversationsLoadedAt.value = Date.now()
      countMessages(countUnread(sharedConversations.value))
    }
    return true
  } catch {
    return false
  } finally {
    if (!--open) heard = []
  }
}

/** Shows a message that came or went. Tells whether the list has to be read anew for it. */
export function showMessage(message: ChatMessage): boolean {
  const news = newsOf(message)
  if (open) heard.push(news)
  const list = withMessage(sharedConversations.value, news)
  if (list) sharedConversations.value = list
  return !list
}

/** What a chat knows of its other person: enough for an entry of the list. */
export type ChatEntry = Omit<
  ConversationSummary,
  'last_message_content' | 'last_message_time' | 'unread_count'
>

/** Shows the last message of the open chat, where nothing is unread. */
export function showInChat(message: ChatMessage, other: ChatEntry) {
  const known = findConversation(sharedConversations.value, other.other_user_id)
  sharedConversations.value = withFirst(sharedConversations.value, {
    ...(known ?? other),
    last_message_content: previewTextForMessage(message),
    last_message_time: message.created_at ?? new Date().toISOString(),
    unread_count: 0,
  })
}
