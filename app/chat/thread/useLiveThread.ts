/*
 * Applies what the socket reports about one conversation to its open thread. Messages pass through
 * `hearMessage`, which completes them and lets `sending` match the user's own; smaller news
 * changes single entries. Where events may have been missed, the whole thread is read anew: after
 * a reconnection, at intervals while disconnected, and when the app or page comes back into view.
 * It has to be called inside a Vue scope, whose end stops the listening and the polling.
 */
import { onScopeDispose } from 'vue'
import { received } from '#core/chat/thread.ts'
import { listen } from '#core/realtime/listen.ts'
import type { ChatMessage, MessageReaction } from '#core/records/chat.ts'
import type { DateInvitationNotice } from '#core/records/dates.ts'
import { useLater } from '#ui/useLater.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { useProfile } from '../../session/useProfile.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import type { ChatSending } from '../sending/useSending.ts'
import type { Thread } from './useThread.ts'

/** Milliseconds after a reconnection until the thread is read anew, unless the backend asks for it before. */
const SETTLE = 300
/** The same while there is no connection. */
const POLL = 30_000

interface Options {
  otherUserId: string
  profileSecureId: string
  thread: Thread
  sending: ChatSending
  /** Somebody has changed their reaction to this message. */
  hearReactions: (id: ChatMessage['id'], reactions: MessageReaction[]) => void
  /** A message is in the thread; `isNew`: it wasn't before. */
  onMessage: (message: ChatMessage, isNew: boolean) => void
}

/** Keeps an open thread as it is on the other side. */
export function useLiveThread({
  otherUserId,
  profileSecureId,
  thread,
  sending,
  hearReactions,
  onMessage,
}: Options) {
  const { reload } = thread
  const socket = useSocket()
  const { profile } = useProfile()
  const partnerId = Number(otherUserId)
  // Only the first id that is there counts: of (undefined, 7, 9) it compares 7. With none the
  // answer is false.
  const isPartner = (...ids: unknown[]) =>
    String(ids.find(id => id !== undefined && id !== null)) === otherUserId

  function complete(given: ChatMessage, is_mine: boolean): ChatMessage {
    const message = { ...received(given), is_mine }
    // The backend may name only the id of the answered message. The preview is then built from the
    // thread, and stays out if that message isn't loaded.
    const answered = !message.reply_data && message.reply_to_id && thread.find(message.reply_to_id)
    if (answered) {
      const { id, content, message_type, is_mine = false } = answered
      message.reply_data = { id, content, message_type, is_mine }
    }
    message.sender_profile_secure_id ||= (is_mine ? profile.value?.profile_secure_id : profileSecureId) ?? ''
    return message
  }

  // The socket isn't bound to one chat, so messages of other conversations end here. An echo is
  // the user's own message coming back.
  function hearMessage(given: ChatMessage) {
    const me = Number(whoIsHere())
    const isEcho = given.is_echo && Number(given.sender_id) === me && Number(given.recipient_id) === partnerId
    if (!isEcho && Number(given.sender_id) !== partnerId) return
    const message = complete(given, !!isEcho)
    // An echo goes on only if `confirm` accepts it and `hold` doesn't keep it. A held one enters
    // the thread later through the callback, without `onMessage`.
    if (isEcho && (!sending.confirm(message) || sending.hold(message, () => thread.put(message)))) return
    // Has to be settled before `put`, after which the message would always be found. Two messages
    // without a `client_id` must not pass for the same one.
    const isNew =
      !thread.find(message.id) &&
      !thread.messages.value.some(({ client_id }) => client_id && client_id === message.client_id)
    if (isNew || isEcho) thread.put(message)
    if (!isEcho) void useHaptics().notification('success')
    onMessage(message, isNew)
  }

  // The card in the thread is changed in place. Ids are compared as strings, since they may come
  // as numbers.
  const changeInvitation =
    (status: 'Accepted' | 'Rejected' | 'Cancelled') => (notice: DateInvitationNotice) => {
      if (!notice?.invitation_id) return
      const id = String(notice.invitation_id)
      const card = thread.messages.value.find(
        ({ message_type, invitation_data }) =>
          message_type === 'schedule_invitation' && String(invitation_data?.invitation_id) === id,
      )
      if (card?.invitation_data) card.invitation_data.status = status
    }

  const later = useLater()
  // Number of the latest plan; an older one does nothing when its time comes. Two connections
  // within 300 ms make plans 1 and 2, and only 2 reloads.
  let planned = 0
  function reloadSoon() {
    const plan = ++planned
    later(() => plan === planned && reload(), SETTLE)
  }
  let polling: ReturnType<typeof setInterval> | undefined
  // `undefined` matters here: `disconnect` starts a new interval only if none is set.
  const stopPolling = () => {
    clearInterval(polling)
    polling = undefined
  }

  const stopListening = listen(socket, {
    new_message: hearMessage,
    message_status: ({ message_id, id, status }) => thread.setStatus([message_id ?? id], status),
    message_status_batch({ message_ids, status }) {
      if (Array.isArray(message_ids)) thread.setStatus(message_ids, status)
    },
    message_reaction_update: ({ message_id, id, reactions }) => hearReactions(message_id ?? id, reactions),
    message_deleted({ message_id }) {
      sending.hearDeleted(message_id)
      thread.remove(thread.find(message_id))
    },
    // The notice is no message itself, so the thread is read anew if the partner is on either side
    // of the call.
    call_log_notification(call) {
      if (
        isPartner(call.senderId, call.caller_id, call.callerId) ||
        isPartner(call.recipientId, call.callee_id, call.calleeId)
      )
        reload()
    },
    schedule_invitation_accepted: changeInvitation('Accepted'),
    schedule_invitation_rejected: changeInvitation('Rejected'),
    schedule_invitation_withdrawn: changeInvitation('Cancelled'),
    schedule_invitation_cancelled: changeInvitation('Cancelled'),
    connect() {
      stopPolling()
      reloadSoon()
    },
    disconnect() {
      // A repeated `disconnect` keeps the running interval. Hidden pages skip their turn and catch
      // up when they become visible.
      polling ??= setInterval(() => document.hidden || reload(), POLL)
    },
    sync_required() {
      // Makes a planned reload void, as this one takes its place at once.
      planned++
      reload()
    },
  })
  useWindowEvent('lu:app-state-change', ({ detail }) => detail.isActive && reload())
  const onVisible = () => document.visibilityState === 'visible' && reload()
  document.addEventListener('visibilitychange', onVisible)
  onScopeDispose(() => {
    stopListening()
    stopPolling()
    document.removeEventListener('visibilitychange', onVisible)
  })
}
