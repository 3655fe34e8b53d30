import type { ChatMessage, ChatMessageType } from '../records/chat.ts'

export type Previewed = Pick<ChatMessage, 'content' | 'message_type' | 'is_mine' | 'gifts' | 'gift_data'>
/** The line for each kind of message. Kinds that it leaves out show their content. */
export type PreviewTable = Partial<Record<ChatMessageType, string | ((message: Previewed) => string)>>

/** "🎁 3 gifts · Enjoy" */
export const giftsLine = (count: number, content: string): string =>
  [`🎁 ${count} gifts`, content.trim()].filter(Boolean).join(' · ')

const table: PreviewTable = {
  image: '📷 Photo',
  file: '📎 File',
  voice_message: '🎵 Voice message',
  gif: 'GIF',
  location: '📍 Location',
  schedule_invitation: '📅 Date invitation',
  gift: ({ gifts, content }) =>
    gifts && gifts.length > 1 ? giftsLine(gifts.length, content) : content || '🎁 Gift',
}

/** A message as one line, by the table of whoever shows it. */
export function previewLine(message: Previewed, lines: PreviewTable): string {
  const line = lines[message.message_type ?? 'text'] ?? message.content
  return typeof line === 'string' ? line : line(message)
}

/** The last message of a conversation as the app's list shows it. The backend words it so, too. */
export function previewTextForMessage(message: Previewed): string {
  if (!message.content && message.message_type !== 'gift') return 'No messages yet'
  return `${message.is_mine ? 'You: ' : ''}${previewLine(message, table)}`
}
