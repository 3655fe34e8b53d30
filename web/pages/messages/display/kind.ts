/*
 * Chooses the one form in which a message is drawn, from its type first and its content last.
 */
import { giftsOf } from '#core/chat/message-gifts.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { isJumboMessage } from './emoji.ts'
import { isImageFile } from './file-kinds.ts'

/** What a message is drawn as. */
export type Kind =
  'text' | 'emoji' | 'sticker' | 'gif' | 'picture' | 'file' | 'voice' | 'place' | 'gift' | 'invitation'

export function kindOf(message: Readonly<ChatMessage>): Kind {
  const { message_type: type = 'text', invitation_data } = message
  // Goes before the check for 'file', or a "File: sea.png" would come out as a plain file. A gift
  // without gifts falls through to text.
  if (isImageFile(message)) return 'picture'
  if (type === 'voice_message') return 'voice'
  if (type === 'location') return 'place'
  if (type === 'gif' || type === 'sticker' || type === 'file') return type
  if (type === 'gift' && giftsOf(message).length) return 'gift'
  if (type === 'schedule_invitation' && invitation_data) return 'invitation'
  return isJumboMessage(message) ? 'emoji' : 'text'
}
