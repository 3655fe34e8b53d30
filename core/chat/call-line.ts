import type { ChatMessage } from '../records/chat.ts'

const STATUS_SIGN = /\s*[✅🚫📵💤🔕👥📞📅📲⏱]\uFE0F?\s*$/u

/** What a line about a call says. The service words it, with signs that stand for how the call went. */
export function callLine({ content: wording, is_mine }: Pick<ChatMessage, 'content' | 'is_mine'>) {
  const content = wording ?? ''
  const isVideo = content.includes('📹')
  const isAnswered = content.includes('✅')
  const text = content
    .replace(/^(?:\s|📹|📞|\uFE0F)+/u, '')
    .replace(STATUS_SIGN, '')
    .trim()
  const isMissed = !isAnswered && !is_mine && /missed|no answer/i.test(text)
  return {
    isVideo,
    isAnswered,
    needsMatch: !isAnswered && /match with each other|need to match first/i.test(content),
    text: isMissed ? `Missed ${isVideo ? 'video' : 'audio'} call` : text,
  }
}
