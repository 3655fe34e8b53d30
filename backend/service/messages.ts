import { previewTextForMessage } from '#core/chat/preview.ts'
import type {
  ChatMessage,
  ChatMessageType,
  ConversationSummary,
  MessageReaction,
} from '#core/records/chat.ts'
import { refuse, slot } from '../kit.ts'
import { sampleTalks } from '../people/talks.ts'
import type { Person, World } from '../world.ts'
import { presenceOf } from './activity.ts'
import { isBlocked } from './blocks.ts'
import { readNoticesOfMessages } from './notices.ts'

/** How long a picture that may be looked at once stays after the look. */
const LOOK_MS = 30_000

export interface Kept {
  id: number
  from: Person
  to: Person
  content: string
  type: ChatMessageType
  at: number
  delivered_at?: number
  read_at?: number
  client_id?: string
  reply_to_id?: number
  once?: boolean
  file?: { name: string; type: string; bytes: Blob | (() => Blob) }
  /** Emoji by the user who gave it. */
  reactions: Map<number, string>
  risk_flag?: boolean
  /** What a card shows now: a gift, an invitation, a challenge. */
  card?: () => Partial<ChatMessage>
}
export type Written = Partial<
  Pick<Kept, 'client_id' | 'reply_to_id' | 'once' | 'file' | 'card' | 'type' | 'risk_flag'>
> & { content: string }

/** When the writer's own windows hear of a message: before its reply, after it, or not at all. */
export type EchoTime = 'before' | 'after' | 'never'
/** What people at work and tests choose under `/local/messages`. */
export const chatRules = slot(() => ({ echo: 'before' as EchoTime, answers: true }))

/** Every message, oldest first. */
export const messagesOf = slot((world): Kept[] => {
  const kept = sampleTalks(world).map(
    (sample): Kept => ({
      ...sample,
      id: 0,
      type: sample.type ?? 'text',
      reactions: sample.reactions ?? new Map(),
    }),
  )
  for (const message of kept.sort((a, b) => a.at - b.at)) message.id = world.newId()
  return kept
})

const iso = (time: number | undefined) => (time ? new Date(time).toISOString() : null)
const isBetween = (a: Person, b: Person) => (message: Kept) =>
  (message.from === a && message.to === b) || (message.from === b && message.to === a)

export const talkOf = (world: World, a: Person, b: Person) => messagesOf(world).filter(isBetween(a, b))

const statusOf = ({ read_at, delivered_at }: Kept) =>
  read_at ? 'read' : delivered_at ? 'delivered' : ('sent' as const)

export function reactionsOf({ reactions }: Kept): MessageReaction[] {
  const people = new Map<string, number[]>()
  for (const [user, emoji] of reactions) people.set(emoji, [...(people.get(emoji) ?? []), user])
  return [...people].map(([emoji, user_ids]) => ({ emoji, count: user_ids.length, user_ids }))
}

/** A message as one of the two reads it. */
export function viewOf(world: World, message: Kept, reader: Person): ChatMessage {
  const { id, from, to, file } = message
  // The writer names its number, which may be that of a message between others.
  const answered = messagesOf(world).find(
    other => other.id === message.reply_to_id && isBetween(from, to)(other),
  )
  return {
    id,
    sender_id: from.user_id,
    recipient_id: to.user_id,
    sender_profile_secure_id: from.profile_secure_id,
    recipient_profile_secure_id: to.profile_secure_id,
    content: message.content,
    message_type: message.type,
    status: statusOf(message),
    created_at: iso(message.at)!,
    delivered_at: iso(message.delivered_at),
    read_at: iso(message.read_at),
    is_self_destruct: !!message.once,
    reactions: reactionsOf(message),
    reply_to_id: message.reply_to_id ?? null,
    reply_data: answered
      ? {
          id: answered.id,
          content: answered.content,
          message_type: answered.type,
          is_mine: answered.from === reader,
        }
      : null,
    ...(file && { file_id: id, file_name: file.name, file_url: `/api/messages/file/${id}` }),
    ...message.card?.(),
  }
}

const unreadOf = (world: World, reader: Person) =>
  messagesOf(world).filter(
    ({ to, from, read_at }) => to === reader && !read_at && !isBlocked(world, from, to),
  )
export const countUnread = (world: World, reader: Person) => unreadOf(world, reader).length
export const tellUnread = (world: World, reader: Person) =>
  world.emit(reader, 'unread_count', { unread_count: countUnread(world, reader) })

/**
 * Writes a message into the conversation of two people, whoever asks for it: the chat, a gift, a call. Both hear of it.
 * Asked again with the same `client_id`, it gives the first one.
 */
export function write(world: World, from: Person, to: Person, written: Written): Kept {
  const { client_id } = written
  const all = messagesOf(world)
  const first = client_id && all.find(message => message.from === from && message.client_id === client_id)
  if (first) return first
  const message: Kept = {
    type: 'text',
    ...written,
    id: world.newId(),
    from,
    to,
    at: world.now(),
    reactions: new Map(),
  }
  if (world.online(to)) message.delivered_at = message.at
  all.push(message)
  const named = { sender_name: from.profile.nick_name, sender_avatar: from.profile.primary_photo_url }
  world.emit(to, 'new_message', { ...viewOf(world, message, to), ...named })
  const echo = () =>
    world.emit(from, 'new_message', { ...viewOf(world, message, from), ...named, is_echo: true, client_id })
  const { echo: time } = chatRules(world)
  if (time === 'before') echo()
  if (time === 'after') world.after(200, echo)
  tellUnread(world, to)
  return message
}

/** The reply to whoever wrote it. */
export const replyOf = (world: World, message: Kept) => ({
  ...viewOf(world, message, message.from),
  message_id: message.id,
  client_id: message.client_id,
  delivered: !!message.delivered_at,
  ...(message.risk_flag && { risk_flag: true }),
})

/** Marks messages as read by the person whom they were written to. */
export function read(world: World, reader: Person, messages: Kept[]) {
  const unread = messages.filter(({ to, read_at }) => to === reader && !read_at)
  const writers = new Map<Person, number[]>()
  for (const message of unread) {
    message.read_at = world.now()
    message.delivered_at ??= message.read_at
    writers.set(message.from, [...(writers.get(message.from) ?? []), message.id])
    if (message.once)
      world.after(LOOK_MS, () => {
        message.file = undefined
      })
  }
  for (const [writer, message_ids] of writers) {
    world.emit(writer, 'message_status_batch', { message_ids, status: 'read' })
    readNoticesOfMessages(world, reader, writer)
  }
  if (unread.length) tellUnread(world, reader)
}

export function findOwn(world: World, me: Person, id: unknown): Kept {
  const message = messagesOf(world).find(each => each.id === Number(id))
  if (!message || (message.from !== me && message.to !== me)) throw refuse(404, 'Message not found')
  return message
}
/** The same where the conversation goes on: nobody reaches somebody by it who has blocked them. */
export function findShared(world: World, me: Person, id: unknown): Kept {
  const message = findOwn(world, me, id)
  if (isBlocked(world, message.from, message.to)) throw refuse(404, 'Message not found')
  return message
}

/** One sign, of whatever parts. Anything else would be a message that nothing looks at. */
const isEmoji = (text: string) =>
  text.length <= 40 && /\p{Emoji}/u.test(text) && [...new Intl.Segmenter().segment(text)].length === 1

export function react(world: World, me: Person, id: unknown, emoji: string | null) {
  const message = findShared(world, me, id)
  if (emoji && !isEmoji(emoji)) throw refuse(422, 'Choose an emoji.')
  if (emoji) message.reactions.set(me.user_id, emoji)
  else message.reactions.delete(me.user_id)
  const change = { message_id: message.id, reactions: reactionsOf(message) }
  for (const person of [message.from, message.to]) world.emit(person, 'message_reaction_update', change)
  return { reactions: change.reactions }
}

export function unsend(world: World, me: Person, id: unknown) {
  const message = findOwn(world, me, id)
  if (message.from !== me) throw refuse(403, 'Only your own messages can be deleted')
  messagesOf(world).splice(messagesOf(world).indexOf(message), 1)
  for (const person of [message.from, message.to])
    world.emit(person, 'message_deleted', { message_id: message.id })
  tellUnread(world, message.to)
}

/** Everybody with whom somebody has talked, the latest first. */
export function conversationsOf(world: World, me: Person): ConversationSummary[] {
  const last = new Map<Person, Kept>()
  for (const message of messagesOf(world)) {
    const other = message.from === me ? message.to : message.to === me ? message.from : undefined
    if (other && !isBlocked(world, me, other)) last.set(other, message)
  }
  const unread = unreadOf(world, me)
  return [...last]
    .sort(([, a], [, b]) => b.at - a.at || b.id - a.id)
    .map(([other, message]) => {
      const { online = false, status = 'offline' } = presenceOf(world, other, me)
      return {
        other_user_id: other.user_id,
        other_profile_secure_id: other.profile_secure_id,
        other_user_name: other.profile.nick_name,
        other_user_avatar: other.profile.primary_photo_url ?? '',
        last_message_content: previewTextForMessage({
          ...viewOf(world, message, me),
          is_mine: message.from === me,
        }),
        last_message_time: iso(message.at)!,
        unread_count: unread.filter(({ from }) => from === other).length,
        online,
        status,
        in_call: status === 'in_call',
      }
    })
}
