/*
 * Carries out the entries of a message's menu: reply, unsend, report and copy. Unsending takes two
 * steps, a message first being remembered and then confirmed, and the outcome is told in a toast.
 * A message still being sent is taken back locally instead of being deleted on the service.
 */
import { deleteMessage } from '#core/chat/api.ts'
import { isStored } from '#core/chat/thread.ts'
import { unsend } from '#core/chat/unsend.ts'
import { unclearOr } from '#core/errors/unclear.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { copyByHand, copyText } from '#web/frame/copy-text.ts'
import { changeDraft, focusComposer } from '../composer/drafts.ts'
import { sending } from '../composer/outgoing.ts'
import { ofConversation } from '../of-conversation.ts'
import { state } from '../state.ts'
import { removeMessage } from '../timeline/messages.ts'
import { hideReactionPicker } from './tools.ts'

type Message = Readonly<ChatMessage>

/**
 * Whatever isn't listed here counts as text.
 */
const MEDIA: ChatMessage['message_type'][] = [
  'call_log',
  'location',
  'file',
  'gif',
  'sticker',
  'voice_message',
]
export const isTextMsg = ({ message_type }: Message) => !MEDIA.includes(message_type)

export function onMsgReply({ id, content, message_type, is_mine }: Message) {
  // A message without text is quoted as '[media]', so the reply preview is never blank.
  const replyToMessage = { id, content: content || '[media]', message_type, is_mine: !!is_mine }
  changeDraft(state.selectedConversation, { replyToMessage })
  void focusComposer()
}

/** The message that waits for a yes. */
export const unsending = ofConversation(() => ({ unsendPending: null as Message | null }))
export const onMsgUnsend = (message: Message) => {
  unsending.unsendPending = message
}
/**
 * Ids with a deletion under way, kept as strings so that 5 and '5' are the same message.
 */
const inFlight = new Set<string>()
export async function confirmUnsend() {
  const { id, client_id } = unsending.unsendPending ?? {}
  // Cleared before anything is awaited, so a second confirmation finds nothing, and a message
  // chosen meanwhile isn't wiped when this one ends.
  unsending.unsendPending = null
  if (id === undefined || inFlight.has(String(id))) return
  // Not stored yet and still among the outgoing ones: there is nothing to delete on the service.
  if (!isStored({ id }) && sending.find(client_id)) return sending.takeBack(client_id!)
  inFlight.add(String(id))
  try {
    await unsend(() => deleteMessage(id))
    // Removed only after the service agreed; on failure the message stays and can be unsent again.
    removeMessage(id)
    useToast().show('Message unsent', 'success')
  } catch (error) {
    useToast().show(unclearOr(error, 'Could not unsend message. Please try again.'), 'error')
  }
  // Reached after success and failure alike, since the catch handles the error; otherwise a failed
  // message could not be tried again.
  inFlight.delete(String(id))
}

export function onMsgReport({ sender_id, sender_profile_secure_id }: Message) {
  // The profile id is preferred; the sender's numeric id serves only where the message has none.
  window.ReportModal?.open({
    ...(sender_profile_secure_id ? { profileSecureId: sender_profile_secure_id } : { userId: sender_id }),
    userNickname: state.selectedConversation?.other_user_name || 'this user',
    onSubmitted: () => useToast().show('Report submitted', 'success'),
  })
}

export async function copyMessageText({ content }: Message) {
  if (!content) return
  try {
    // Copying by hand is the second try; the failure toast appears only if both fail, and the
    // picker then stays open.
    await copyText(content).catch(() => copyByHand(content))
  } catch {
    return useToast().show('The text could not be copied.', 'error')
  }
  useToast().show('Copied', 'success')
  hideReactionPicker()
}
