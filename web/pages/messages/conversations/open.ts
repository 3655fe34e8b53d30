import { isUnread } from '#core/chat/receipts.ts'
import { isCovered } from '#core/page/inert.ts'
import type { ConversationSummary } from '#core/records/chat.ts'
import { forgetConversation, sameOpening, tellOpened, whenOpened } from '../of-conversation.ts'
import { state } from '../state.ts'
import { markConversationRead } from '../timeline/api.ts'
import { loadMessages, timeline } from '../timeline/load.ts'
import { countRead } from './list.ts'
import { beginStep, isStep } from './steps.ts'

/** Opens a conversation. Whatever of it comes when another one is open is dropped. */
export async function selectConversation(conversation: Readonly<ConversationSummary>) {
  const { other_user_id } = conversation
  if (!other_user_id) return console.error('[messages] A conversation without a person:', conversation)
  if (!state.selectedConversation) beginStep()
  forgetConversation()
  state.currentMessages = []
  state.selectedConversation = conversation
  const isSame = sameOpening()
  await loadMessages(other_user_id)
  if (!isSame()) return
  nameInAddress(conversation.other_profile_secure_id)
  await tellOpened(conversation)
}

/** Back to the list, where the two have no room beside each other. */
export function closeConversation() {
  showList()
  if (isStep()) history.back()
  else nameInAddress('')
}
export function showList() {
  forgetConversation()
  state.currentMessages = []
  state.selectedConversation = null
}

whenOpened(markConversationAsRead)
async function markConversationAsRead({ other_user_id, unread_count }: Readonly<ConversationSummary>) {
  // Nobody has read what didn't load, or lies beneath the call that has opened it.
  if (!unread_count || timeline.hasFailed || isCovered(document.querySelector('main'))) return
  const isSame = sameOpening()
  countRead(other_user_id, unread_count)
  try {
    await markConversationRead(other_user_id)
  } catch (error) {
    return console.error('[messages] The conversation cannot be marked as read:', error)
  }
  if (!isSame()) return
  const read_at = new Date().toISOString()
  state.currentMessages = state.currentMessages.map(message =>
    isUnread(message) ? { ...message, read_at, status: 'read' as const } : message,
  )
}

/** A page that is loaded again opens the same conversation. */
function nameInAddress(profileSecureId: string) {
  const { pathname, search } = location
  // During a call, another page may have taken this one's place.
  if (!pathname.startsWith('/messages')) return
  const query = new URLSearchParams(search)
  query.delete('start')
  if (profileSecureId) query.set('with', profileSecureId)
  else query.delete('with')
  const rest = String(query)
  history.replaceState(history.state, '', pathname + (rest && `?${rest}`))
}
