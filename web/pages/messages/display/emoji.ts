import type { ChatMessage } from '#core/records/chat.ts'

/** 16-bit units up to which the composer shows a text of emoji large. */
const SHORT = 24
/** Emoji that stand alone, without a bubble. */
const FEW = 3

const EMOJI = /\p{Emoji}/u
/** Unicode counts the bases of keycaps as emoji, too. */
const ONLY_BASES = /^[\d#*\s]*$/
const isEmoji = (text: string) => EMOJI.test(text) && !ONLY_BASES.test(text)

/** What a reader takes for one sign, however many characters it is made of: a family, a thumb with its skin colour. */
function signsOf(text: string): string[] {
  if (!('Segmenter' in Intl)) return [...text]
  return [...new Intl.Segmenter(undefined, { granularity: 'grapheme' }).segment(text)].map(
    ({ segment }) => segment,
  )
}

export function isEmojiOnlyMessage(content: string): boolean {
  const text = content.trim()
  return text.length <= SHORT && isEmoji(text) && !/[a-z\d]/i.test(text)
}

export function isJumboEmojiOnly(content: string): boolean {
  const signs = signsOf(content.trim())
  return signs.length > 0 && signs.length <= FEW && signs.every(isEmoji)
}

export interface Segment {
  type: 'emoji' | 'text'
  text: string
}

/** A text in parts, since its emoji are drawn larger. No sign is ever torn apart. */
export function getMessageContentSegments(content: string | undefined): Segment[] {
  const segments: Segment[] = []
  for (const text of signsOf(content ?? '')) {
    const type = isEmoji(text) ? 'emoji' : 'text'
    const last = segments.at(-1)
    if (last?.type === type) last.text += text
    else segments.push({ type, text })
  }
  return segments.length ? segments : [{ type: 'text', text: '' }]
}

const NEVER_JUMBO: ChatMessage['message_type'][] = ['location', 'file', 'gif', 'sticker', 'voice_message']
export const isJumboMessage = ({ message_type, content }: Readonly<ChatMessage>): boolean =>
  !!content && !NEVER_JUMBO.includes(message_type) && isJumboEmojiOnly(content)
