import type { Failure, Outgoing } from '#core/chat/sending.ts'
import type { ChatMessage, ChatMessageType } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { isOpen } from '../state.ts'
import { type Partner, suggest } from './drafts.ts'
import { failureLine, sending, written } from './outgoing.ts'

/** What a refusal is told with. */
const refusals: Partial<Record<ChatMessageType, string>> = {
  gif: 'Failed to send GIF',
  sticker: 'Failed to send sticker',
  voice_message: 'Failed to send voice message',
}

/** Tells whether it has arrived, and its writer if not. */
function tell({ message, to }: Outgoing, failure: Failure | undefined): boolean {
  const refused = refusals[message.message_type ?? 'text'] ?? 'Failed to send message'
  if (failure && isOpen(to.userId)) useToast().show(failureLine(failure, refused), 'error')
  return !sending.find(message.client_id)
}

export const send = async (one: Outgoing) => tell(one, await sending.send(one))

/** Sends a message behind those to the same person that wait already. */
export const deliver = (
  to: Partner,
  message: Pick<ChatMessage, 'content' | 'message_type' | 'reply_data'>,
): Promise<boolean> => send(written(to, message))

/** A text that was refused goes back to the composer; all else goes out again. */
export async function retryFailedMessage({ client_id, content }: Readonly<ChatMessage>): Promise<boolean> {
  const failed = sending.find(client_id)
  if (!failed) return false
  const { message, to, isUnanswered } = failed
  if (message.message_type !== 'text' || isUnanswered)
    return tell(failed, await sending.retry(message.client_id))
  sending.drop(failed)
  suggest({ other_user_id: to.userId }, content)
  return false
}
