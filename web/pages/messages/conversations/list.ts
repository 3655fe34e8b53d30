import { shallowReactive } from 'vue'
import {
  caughtUp,
  countUnread,
  findConversation,
  type MessageNews,
  withChange,
  withFirst,
  withMessage,
} from '#core/chat/conversations.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { ChatMessage, ConversationSummary } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { formatLastMessagePreview } from '../display/preview.ts'
import { isOpen, state } from '../state.ts'
import { fetchConversations } from './api.ts'

export const list = shallowReactive({ hasFailed: false })

/** Messages that came while the list was on its way: it may not know them. */
let news: MessageNews[] = []
let open = 0
let asked = 0
let answered = 0

export async function loadConversations() {
  const question = ++asked
  const known = news.length
  open++
  try {
    const reply = await fetchConversations()
    if (!Array.isArray(reply)) throw new Error('The list of conversations cannot be read')
    // An older answer is out of date.
    if (question < answered) return
    answered = question
    state.conversations = caughtUp(reply, news.slice(known))
    list.hasFailed = false
    updateUnreadBadge()
  } catch (error) {
    console.warn('[messages] The conversations cannot be loaded:', error)
    list.hasFailed = true
    // Later loads are the page's own idea: what is shown stays.
    if (!state.conversations.length && isOfInterest(error as ApiErrorShape))
      useToast().show('Could not load conversations. Please try again.', 'error')
  } finally {
    if (!--open) news = []
    state.loading = false
  }
}

/** A refusal says nothing that the person could act on, and an ended session leads to the sign-in by itself. */
const isOfInterest = ({ status = 500, message }: ApiErrorShape) =>
  status >= 500 && message !== 'Authentication required'

export const totalUnreadCount = () => countUnread(state.conversations)

/** Shows or hides the dots of the site's header. */
export function updateUnreadBadge() {
  for (const id of ['messages-unread-badge', 'messages-unread-badge-mobile'])
    document.getElementById(id)?.classList.toggle('hidden', !totalUnreadCount())
}

/** Changes what is known of a person, in the list and in the open conversation. */
export function changePerson(userId: unknown, change: Partial<ConversationSummary>) {
  state.conversations = withChange(state.conversations, userId, change)
  if (isOpen(userId)) state.selectedConversation = { ...state.selectedConversation!, ...change }
}

/** So many messages of somebody have just been read here. */
export function countRead(userId: unknown, count: number) {
  const unread = findConversation(state.conversations, userId)?.unread_count ?? 0
  if (unread) changePerson(userId, { unread_count: Math.max(0, unread - count) })
  updateUnreadBadge()
}

/** The list after a live message, which moves its conversation to the top. */
export function updateConversationList(message: ChatMessage) {
  const item: MessageNews = {
    message: { ...message, is_echo: message.is_mine },
    preview: formatLastMessagePreview(message),
    isReading: isOpen(message.sender_id),
  }
  if (open) news.push(item)
  const changed = withMessage(state.conversations, item)
  if (changed) state.conversations = changed
  else void loadConversations()
  updateUnreadBadge()
}

/** The list after something was sent to somebody: to whoever was open when the sending began. */
export function updateConversationAfterSend(
  last_message_content: string,
  to: Readonly<Pick<ConversationSummary, 'other_user_id'>> | null = state.selectedConversation,
) {
  const row = to && findConversation(state.conversations, to.other_user_id)
  if (row)
    state.conversations = withFirst(state.conversations, {
      ...row,
      last_message_content,
      last_message_time: new Date().toISOString(),
    })
  updateUnreadBadge()
}

export const getSenderName = (userId: unknown): string =>
  findConversation(state.conversations, userId)?.other_user_name || 'Someone'
