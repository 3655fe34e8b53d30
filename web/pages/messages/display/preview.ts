/*
 * Turns a message into the single line that stands for it in the list of conversations. The type
 * picks a function from `lines`; a type without an entry shows its content, or an empty line when
 * there is none. Gifts and invitations also say who sent them, by `is_mine`.
 */
import { placeOf } from '#core/chat/place.ts'
import { giftsLine } from '#core/chat/preview.ts'
import type { ChatMessage, ChatMessageType } from '#core/records/chat.ts'
import { isVideoFile } from './file-kinds.ts'

type Message = Readonly<ChatMessage>

/** What a gift is called by an older message, which says it in words only. */
export const formatGiftLegacyName = ({ content }: Pick<Message, 'content'>): string =>
  (content || '🎁 Gift').replace(/^🎁 (Sent )?/u, '')

function giftLine(message: Message): string {
  const { is_mine, gift_data, content } = message
  const gifts = message.gifts ?? message.gift_data_array
  // One gift alone is worded below, from `gift_data`.
  if (gifts && gifts.length > 1)
    return `${is_mine ? 'You sent ' : ''}${giftsLine(gifts.length, content ?? '')}`
  const { item_emoji, item_name } = gift_data ?? {}
  // With neither emoji nor name, the words of the message serve: "🎁 Sent Rose" becomes "Rose", and
  // the line "Sent you Rose".
  const gift =
    item_emoji || item_name ? `${item_emoji || '🎁'} ${item_name || 'a gift'}` : formatGiftLegacyName(message)
  return `${is_mine ? 'You sent' : 'Sent you'} ${gift}`
}

function invitationLine({ is_mine, invitation_data }: Message): string {
  const [first] = invitation_data?.proposed_datetimes ?? []
  // Without a proposed time there is no day to name.
  if (!first) return '📅 Date Invitation'
  const day = new Date(first).toLocaleDateString([], { month: 'short', day: 'numeric' })
  return `${is_mine ? 'You invited' : 'Invited you'} for a date — ${day}`
}

const lines: Partial<Record<ChatMessageType, (message: Message) => string>> = {
  voice_message: () => '🎤 Voice',
  gif: () => '🎬 GIF',
  sticker: ({ content }) => content || '🏷️ Sticker',
  call_log: () => '📞 Call',
  image: () => '🖼 Photo',
  file: message => (isVideoFile(message) ? '🎬 Video' : '🖼 Photo'),
  location: message => `📍 ${placeOf(message)?.label ?? 'Shared location'}`,
  gift: giftLine,
  schedule_invitation: invitationLine,
}

/** A message as one line of the list of conversations. */
export const formatLastMessagePreview = (message: Message): string =>
  lines[message.message_type ?? 'text']?.(message) ?? message.content ?? ''
