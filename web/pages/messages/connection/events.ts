/*
 * Maps the names of realtime events to what the page does about them. initializeMessaging
 * registers the record `listeners` on whichever connection it got, so the handlers run whenever
 * the backend speaks. They change the messages in view through the timeline's functions, pass
 * typing and status on to presence, or show a toast. Where the event's main field is missing,
 * several of them do nothing.
 */
import { shortText } from '#core/errors/short-text.ts'
import type { Listeners } from '#core/globals/realtime.ts'
import type { ChatInvitationData, MessageStatus } from '#core/records/chat.ts'
import type { TrustScoreChange } from '#core/records/trust.ts'
import { useToast } from '#ui/useToast.ts'
import { hearReactions } from '../actions/reactions.ts'
import { callManager } from '../calls/start.ts'
import { endCall } from '../calls/useCalls.ts'
import { sending } from '../composer/outgoing.ts'
import { handleNewMessage } from '../conversations/incoming.ts'
import { showTyping, stopTyping, updateUserStatus } from '../conversations/presence.ts'
import { hearAlert } from '../safety/alerts.ts'
import { isOpen, state } from '../state.ts'
import { changeMessage, findMessage, removeMessage } from '../timeline/messages.ts'
import { catchUp, reload } from './after-connect.ts'

/** Milliseconds that the news of a rose stays. */
const READ_ROSE = 5000

function setStatus(ids: unknown[], status: MessageStatus) {
  // An event without a status leaves the known one alone instead of overwriting it with undefined.
  if (status) for (const id of ids) changeMessage(id, { status })
}

/** The other side, or another window of this person, has answered an invitation. */
function updateInvitationStatus(invitationId: unknown, status: ChatInvitationData['status']) {
  // Only the messages in view are searched. Ids are compared as strings, so 7 and '7' name the
  // same invitation.
  const card = state.currentMessages.find(
    ({ invitation_data }) =>
      invitation_data && String(invitation_data.invitation_id) === String(invitationId),
  )
  // The data is copied with the new status, so its other fields stay.
  if (card) changeMessage(card.id, { invitation_data: { ...card.invitation_data!, status } })
}

function showTrustChange(change: TrustScoreChange | undefined) {
  if (!change) return
  // A missing or zero delta is worked out from the scores: 40 to 45 gives 5. Without scores the
  // subtraction gives NaN, which the last step turns into 0.
  const delta = change.delta || change.new_score - change.old_score || 0
  const reason = change.reason ? ` (${change.reason.replaceAll('_', ' ')})` : ''
  // 5 reads "improved: +5", 0 reads "changed: +0" and still counts as success, -3 reads "changed:
  // -3" as a warning.
  useToast().show(
    `Your reputation ${delta > 0 ? 'improved' : 'changed'}: ${delta >= 0 ? '+' : ''}${delta} points${reason}`,
    delta >= 0 ? 'success' : 'warning',
  )
}

/** What the page does about events, whichever connection brings them. Some payloads come without their main field. */
export const listeners = {
  connect: catchUp,
  sync_required: catchUp,
  disconnect() {
    state.socketDisconnected = true
  },
  error(news) {
    // It may be the call that was refused: the other side would wait for somebody who isn't there.
    callManager()?.endActiveCall({ toast: false })
    endCall()
    useToast().show(shortText(news?.message, 'Connection error'), 'error')
  },

  new_message: handleNewMessage,
  message_deleted(news) {
    sending.hearDeleted(news?.message_id)
    removeMessage(news?.message_id)
  },
  message_sent(news) {
    // Only a message that stands at 'sent' moves on, so a late event cannot turn 'read' back into
    // 'delivered'.
    if (news?.delivered && findMessage(news.message_id)?.status === 'sent')
      setStatus([news.message_id], 'delivered')
  },
  message_status: news => setStatus([news?.message_id ?? news?.messageId], news?.status),
  message_status_batch(news) {
    // One status holds for the whole batch.
    if (Array.isArray(news?.message_ids)) setStatus(news.message_ids, news.status)
  },
  message_reaction_update(news) {
    const id = news?.message_id ?? news?.messageId
    // An empty list is passed on as well; only a missing one is ignored.
    if (id && Array.isArray(news?.reactions)) hearReactions(id, news.reactions)
  },
  message_safety_alert: hearAlert,
  call_log_notification(call) {
    const { senderId, recipientId } = call ?? {}
    // A call matters here if its other side is the open partner or if this person placed it.
    if ([senderId, recipientId].some(isOpen) || String(senderId) === String(state.currentUser.id))
      void reload()
  },

  user_status_changed(news) {
    if (news?.user_id) updateUserStatus(news.user_id, news)
  },
  user_typing(news) {
    if (news?.user_id) showTyping(news.user_id)
  },
  stop_typing(news) {
    if (news?.user_id) stopTyping(news.user_id)
  },

  schedule_invitation_accepted: news => updateInvitationStatus(news?.invitation_id, 'Accepted'),
  schedule_invitation_rejected: news => updateInvitationStatus(news?.invitation_id, 'Rejected'),
  // Withdrawn and cancelled invitations end in the same status.
  schedule_invitation_withdrawn: news => updateInvitationStatus(news?.invitation_id, 'Cancelled'),
  schedule_invitation_cancelled: news => updateInvitationStatus(news?.invitation_id, 'Cancelled'),

  trust_score_changed: showTrustChange,
  report_outcome(news) {
    if (news) useToast().show('Action has been taken on a user you reported.', 'info')
  },
  rose_blooming: rose => console.debug('[messages] A rose is blooming:', rose),
  rose_bloomed: () =>
    useToast().showOnce('A rose fully bloomed! Your reputation improved.', 'success', READ_ROSE),
} satisfies Listeners
