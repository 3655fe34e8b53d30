import type { ChatMessage } from '#core/records/chat.ts'

/** What a message is drawn as. */
export type Body =
  | 'voice'
  | 'call'
  | 'gif'
  | 'sticker'
  | 'picture'
  | 'file'
  | 'place'
  | 'gift'
  | 'invitation'
  | 'challenge'
  | 'emoji'
  | 'text'

const PICTURES = ['jpg', 'jpeg', 'png', 'gif', 'webp', 'heic', 'avif']

const byType: Partial<Record<NonNullable<ChatMessage['message_type']>, Body>> = {
  voice_message: 'voice',
  call_log: 'call',
  gif: 'gif',
  sticker: 'sticker',
  image: 'picture',
  location: 'place',
  schedule_invitation: 'invitation',
  game_invite: 'challenge',
}

export function bodyOf({ message_type, content, file_name, gift_data, gifts }: ChatMessage): Body {
  const type = message_type ?? 'text'
  if (type === 'file') {
    const ending = (file_name || content || '').split('.').pop()!.split('?')[0]!
    return PICTURES.includes(ending.toLowerCase()) ? 'picture' : 'file'
  }
  if (type === 'gift' && (gift_data || gifts?.length)) return 'gift'
  // Pictures and files may come without a text.
  if (type === 'text' && isFewEmoji(content ?? '')) return 'emoji'
  return byType[type] ?? 'text'
}

const EMOJI = /^(?:\p{Emoji_Presentation}|\p{Extended_Pictographic}|\uFE0F|\u200D)$/u
/** Say how the sign before them is drawn, or join two into one. */
const JOINING = ['\uFE0F', '\u200D']

/** One to three emoji and nothing else. */
function isFewEmoji(content: string): boolean {
  const signs = [...content.trim()]
  const drawn = signs.filter(sign => !JOINING.includes(sign)).length
  return signs.length <= 7 && drawn >= 1 && drawn <= 3 && signs.every(sign => EMOJI.test(sign))
}
