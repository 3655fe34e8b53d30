import type { ChatMessage, ConversationSummary } from '../records/chat.ts'

export type Conversations = readonly Readonly<ConversationSummary>[]

/** Messages from older backends name their sender so. */
interface OlderNames {
  senderName?: string
  senderAvatar?: string | null
  senderProfileSecureId?: string
}

/** A message that has just come or gone, as a list of conversations sees it. */
export interface MessageNews {
  message: ChatMessage & OlderNames
  /** The message as one line. */
  preview: string
  /** The person has this conversation before their eyes: nothing in it is unread. */
  isReading: boolean
}

/** How many messages wait in all of them. */
export const countUnread = (list: Conversations): number =>
  list.reduce((sum, { unread_count }) => sum + (unread_count || 0), 0)

export const findConversation = (list: Conversations, userId: unknown) =>
  list.find(({ other_user_id }) => Number(other_user_id) === Number(userId))

/** The list with this conversation on top, and only there. */
export const withFirst = (list: Conversations, first: ConversationSummary): Conversations => [
  first,
  ...list.filter(({ other_user_id }) => Number(other_user_id) !== Number(first.other_user_id)),
]

/** The list with something changed in one conversation, which keeps its place. */
export const withChange = (
  list: Conversations,
  userId: unknown,
  change: Partial<ConversationSummary>,
): Conversations => {
  const known = findConversation(list, userId)
  return known ? list.map(entry => (entry === known ? { ...known, ...change } : entry)) : list
}

/** The list after a message; null when only the backend knows whose conversation that is. */
export function withMessage(
  list: Conversations,
  { message, preview, isReading }: MessageNews,
): Conversations | null {
  const last = {
    last_message_content: preview,
    last_message_time: message.created_at ?? new Date().toISOString(),
  }
  const known = findConversation(list, message.is_echo ? message.recipient_id : message.sender_id)
  if (known) {
    const isNew = !message.is_echo && !isReading
    return withFirst(list, { ...known, ...last, unread_count: (known.unread_count || 0) + Number(isNew) })
  }
  const name = message.sender_name || message.senderName
  if (message.is_echo || !name) return null
  return withFirst(list, {
    other_user_id: Number(message.sender_id),
    other_profile_secure_id: message.sender_profile_secure_id || message.senderProfileSecureId || '',
    other_user_name: name,
    other_user_avatar: message.sender_avatar || message.senderAvatar || '',
    ...last,
    unread_count: isReading ? 0 : 1,
    // Who writes is there.
    online: true,
    status: 'online',
    in_call: false,
  })
}

const timeOf = (time?: string) => (time && Date.parse(time)) || 0

/** A list that was on its way when the message came or went: it may know it already. */
export function caughtUp(list: Conversations, news: MessageNews): Conversations {
  const { is_echo, recipient_id, sender_id, created_at } = news.message
  const known = findConversation(list, is_echo ? recipient_id : sender_id)
  const isKnown = !!known && timeOf(known.last_message_time) >= timeOf(created_at)
  return (!isKnown && withMessage(list, news)) || list
}
