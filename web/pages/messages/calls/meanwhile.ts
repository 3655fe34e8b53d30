import { conversationWith } from '#core/chat/own-conversations.ts'
import type { ConversationSummary } from '#core/records/chat.ts'
import { changePerson } from '../conversations/list.ts'
import { selectConversation } from '../conversations/open.ts'
import { fetchPartnerStatus } from '../conversations/presence.ts'
import { newConversation } from '../start/open-named.ts'
import { isOpen, state } from '../state.ts'

type Caller = WindowEventMap['call-accepted']['detail']

/** Whose call was answered here, until they are shown. */
let answered: Caller | undefined
/** Who is shown for the call, and what was open when they took its place. */
let shown: { callerId: number; before: Readonly<ConversationSummary> | null } | undefined

export function noteAnswer(caller: Caller) {
  answered = caller
  shown = undefined
}

/** The call makes room for the page: only now is there anybody who can read what the caller has written. */
export function openCaller() {
  if (!answered) return
  const { callerId, callerProfileSecureId, callerName, callerAvatar } = answered
  answered = undefined
  shown = { callerId, before: isOpen(callerId) ? null : state.selectedConversation }
  if (!isOpen(callerId)) {
    const caller = newConversation({
      user_id: callerId,
      profile_secure_id: callerProfileSecureId ?? '',
      nick_name: callerName,
      primary_photo_url: callerAvatar,
    })
    void selectConversation(conversationWith(callerId) ?? caller)
  }
  changePerson(callerId, { online: true, status: 'in_call', in_call: true })
}

/** The call is over: goes back, unless the person has gone elsewhere during it. */
export function openEarlier() {
  const { callerId, before } = shown ?? {}
  forgetEarlier()
  if (!callerId) return
  void fetchPartnerStatus(callerId)
  // Its person may have come, gone or written meanwhile.
  if (before && isOpen(callerId)) void selectConversation(conversationWith(before.other_user_id) ?? before)
}
export const forgetEarlier = () => {
  answered = shown = undefined
}
