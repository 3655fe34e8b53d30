import { watch } from 'vue'
import {
  changeConversation,
  conversations,
  conversationWith,
  showMessage,
  unreadCount,
} from '#core/chat/own-conversations.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { ChatMessage, ConversationSummary } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { formatLastMessagePreview } from '../display/preview.ts'
import { isOpen, state } from '../state.ts'

/** Shows or hides the dots of the site's header. */
export function updateUnreadBadge() {
  for (const id of ['messages-unread-badge', 'messages-unread-badge-mobile'])
    document.getElementById(id)?.classList.toggle('hidden', !unreadCount())
}
watch(conversations.value, updateUnreadBadge, { flush: 'sync' })

/** A refusal says nothing that the person could act on, and an ended session leads to the sign-in by itself. */
const isOfInterest = ({ status = 500, message }: ApiErrorShape) =>
  status >= 500 && message !== 'Authentication required'
watch(conversations.error, error => {
  if (!error) return
  console.warn('[messages] The conversations cannot be loaded:', error)
  if (!conversations.value.value && isOfInterest(error as ApiErrorShape))
    useToast().show('Could not load conversations. Please try again.', 'error')
})

/** Changes what is known of a person, in the list and in the open conversation. */
export function changePerson(userId: unknown, change: Partial<ConversationSummary>) {
  changeConversation(userId, change)
  if (isOpen(userId)) state.selectedConversation = { ...state.selectedConversation!, ...change }
}

/** So many messages of somebody have just been read here. */
export function countRead(userId: unknown, count: number) {
  const unread = conversationWith(userId)?.unread_count ?? 0
  if (unread) changePerson(userId, { unread_count: Math.max(0, unread - count) })
}

/** The list after a live message, which moves its conversation to the top. */
export const updateConversationList = (message: ChatMessage) =>
  showMessage({
    message: { ...message, is_echo: message.is_mine },
    preview: formatLastMessagePreview(message),
    isReading: isOpen(message.sender_id),
  })

export const getSenderName = (userId: unknown): string =>
  conversationWith(userId)?.other_user_name || 'Someone'
