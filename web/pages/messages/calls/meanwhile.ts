import { findConversation } from '#core/chat/conversations.ts'
import type { ConversationSummary } from '#core/records/chat.ts'
import { changePerson } from '../conversations/list.ts'
import { selectConversation } from '../conversations/open.ts'
import { newConversation } from '../start/open-named.ts'
import { isOpen, state } from '../state.ts'

/** What was open when a caller took its place. */
let before: { conversation: Readonly<ConversationSummary>; callerId: number } | undefined

type Caller = WindowEventMap['call-accepted']['detail']

/** Opens the conversation with somebody whose call was answered here. */
export function openCaller({ callerId, callerProfileSecureId, callerName, callerAvatar }: Caller) {
  const open = state.selectedConversation
  if (!isOpen(callerId)) {
    before = open ? { conversation: open, callerId } : undefined
    const row = findConversation(state.conversations, callerId)
    const caller = newConversation({
      user_id: callerId,
      profile_secure_id: callerProfileSecureId ?? '',
      nick_name: callerName,
      primary_photo_url: callerAvatar,
    })
    void selectConversation(row ?? caller)
  }
  changePerson(callerId, { online: true, status: 'in_call', in_call: true })
}

/** Goes back, unless the person has gone elsewhere during the call. */
export function openEarlier() {
  const earlier = before
  before = undefined
  if (!earlier || !isOpen(earlier.callerId)) return
  const { conversation } = earlier
  // Its person may have come, gone or written meanwhile.
  void selectConversation(findConversation(state.conversations, conversation.other_user_id) ?? conversation)
}
export const forgetEarlier = () => {
  before = undefined
}
