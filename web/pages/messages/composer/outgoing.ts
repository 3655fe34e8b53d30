import { deleteMessage, fetchNewest, sendMessage, uploadFile } from '#core/chat/api.ts'
import { fileName } from '#core/chat/file-name.ts'
import { notSent } from '#core/chat/not-sent.ts'
import { conversationWith, showSent } from '#core/chat/own-conversations.ts'
import { formOf, type Outgoing, requestOf, Sending, type UnsentMessage } from '#core/chat/sending.ts'
import { received, temporaryId } from '#core/chat/thread.ts'
import { shortText } from '#core/errors/short-text.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { unsentMessages } from '#core/page/unsent-messages.ts'
import type { ChatMessage, ChatMessageType } from '#core/records/chat.ts'
import { newClientId } from '#core/text/client-id.ts'
import { useToast } from '#ui/useToast.ts'
import { renameFile } from '../files/loaded.ts'
import { whenOpened } from '../of-conversation.ts'
import { isStillHere } from '../start/current-user.ts'
import { isOpen, state } from '../state.ts'
import { timeline } from '../timeline/load.ts'
import { newestId, putMessage, removeMessage } from '../timeline/messages.ts'
import { scrollToBottom } from '../timeline/scroll.ts'
import { closeSearch } from '../timeline/search.ts'
import type { Partner } from './drafts.ts'

const store = () => unsentMessages(Number(state.currentUser.id))

/** What was sent, as the list of conversations says it. */
const lines: Partial<Record<ChatMessageType, (message: ChatMessage) => string>> = {
  gif: () => '🎬 GIF',
  sticker: () => '🏷️ Sticker',
  voice_message: () => '🎤 Voice message',
  file: message => `📎 ${fileName(message)}`,
  location: () => '📍 Location',
  gift: () => '🎁 Gift',
}

/** What the service hasn't confirmed. It shows whenever its conversation is open. */
export const sending = new Sending({
  isWriterHere: isStillHere,
  isConnected: () => navigator.onLine,
  async ask(one) {
    if (!one.file) return sendMessage(requestOf(one))
    const reply = await uploadFile(formOf(one, one.file))
    renameFile(one.message, { id: received(reply).id ?? one.message.id })
    return reply
  },
  read: fetchNewest,
  unsend: deleteMessage,
  show(message, { userId }) {
    if (isOpen(userId)) putMessage(message)
  },
  hide: ({ id }) => removeMessage(id),
  onSent: (message, { userId }) =>
    showSent(lines[message.message_type ?? 'text']?.(message) ?? message.content, userId),
  // What was picked is picked again.
  staysRefused: ({ file, message }) => !!file || message.message_type === 'text',
  onFailed(one) {
    const { userId } = one.to
    if (!isOpen(userId)) useToast().showOnce(notSent(one, conversationWith(userId)?.other_user_name), 'error')
  },
  store: { keep: one => store().keep(one), drop: one => store().drop(one) },
})
whenOpened(({ other_user_id }) => {
  for (const { message } of sending.to(other_user_id)) putMessage(message)
})

/** At the start of the page: what an earlier one has left goes out. */
export function resumeSending() {
  sending.restore(store().list())
  sending.resume()
}
export const keptNotes = () => store().listFiles()

const addresseeOf = ({ other_user_id, other_profile_secure_id }: Partner): Outgoing['to'] => ({
  userId: other_user_id,
  secureId: other_profile_secure_id,
})

type Draft = Pick<ChatMessage, 'content' | 'message_type'> & Partial<ChatMessage>

/** A message that is about to show, and be sent. `kind` is part of its id. */
export function written(to: Partner, draft: Draft, kind?: string): Outgoing {
  if (isOpen(to.other_user_id)) {
    // Among what was found, it wouldn't show.
    closeSearch()
    scrollToBottom()
  }
  const message: UnsentMessage = {
    sender_id: Number(state.currentUser.id),
    recipient_id: to.other_user_id,
    status: 'sending',
    created_at: new Date().toISOString(),
    reactions: [],
    ...draft,
    id: temporaryId(kind),
    client_id: newClientId(),
  }
  const isRead = isOpen(to.other_user_id) && !timeline.loadingFirst && !timeline.hasFailed
  return { to: addresseeOf(to), message, after: isRead ? newestId() : undefined }
}

/** Shows what is sent in a way of its own. */
export function beginSending(to: Partner, draft: Draft): UnsentMessage {
  const one = written(to, draft)
  sending.add(one)
  return one.message
}
/** The service has it. */
export const endSending = (to: Partner, message: UnsentMessage, reply: Partial<ChatMessage>) =>
  sending.settle({ to: addresseeOf(to), message }, reply)
export function dropSending({ client_id }: UnsentMessage) {
  const one = sending.find(client_id)
  if (one) sending.drop(one)
}

/** What went wrong, for a toast: the service's own short words, the given ones, or that no answer came through. */
export function failureLine(error: unknown, refused: string): string {
  const { status, detail } = error as ApiErrorShape
  return status && !isUnclear(error) ? shortText(detail, refused) : 'Network error. Please try again.'
}
