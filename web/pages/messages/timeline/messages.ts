import { join, received } from '#core/chat/thread.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { state } from '../state.ts'

type Message = Readonly<ChatMessage>
const isSame = (one: unknown, other: unknown) => String(one) === String(other)

/** Whether the person at this page wrote it. Messages name their writer by one id or both. */
export function isOwn({ sender_id, sender_profile_secure_id }: Message): boolean {
  const { id, profileSecureId } = state.currentUser
  return isSame(sender_id, id) || (!!profileSecureId && sender_profile_secure_id === profileSecureId)
}

/** Own messages that the service found risky as they were sent: the thread doesn't tell it again. */
const riskFlaggedMessages = new Set<string>()

/** A message as this page keeps it, wherever it comes from. */
export function owned(given: ChatMessage): ChatMessage {
  const message = { ...received(given), is_mine: isOwn(given) }
  const id = String(message.id)
  if (message.risk_flag) riskFlaggedMessages.add(id)
  else if (riskFlaggedMessages.has(id)) message.risk_flag = true
  // What can be looked at once is read by the look alone, of which the service may not have heard yet.
  if (message.is_self_destruct && (message.read_at || window.Outbox?.wasLookedAt(message.id)))
    message._revealed = true
  return message
}

export const findMessage = (id: unknown): Message | undefined =>
  state.currentMessages.find(message => isSame(message.id, id))

/**
 * Puts a message at the end of the open thread. What is there of it already (the same id, `client_id` or invitation)
 * becomes one with it, in its place: a placeholder, its reply and its echo can come in any order.
 */
export function putMessage(message: ChatMessage) {
  state.currentMessages = join(state.currentMessages, [owned(message)])
}

/** By which a message can be told from those that are written now. */
export const newestId = (): number =>
  Math.max(0, ...state.currentMessages.map(({ id }) => (Number.isInteger(Number(id)) ? Number(id) : 0)))

/** Whether a message that was sent from here stands in the open thread. */
export const hasCome = (clientId: string) =>
  state.currentMessages.some(({ client_id }) => client_id === clientId)

/** Changes something about a message of the open thread; false when it isn't there. */
export function changeMessage(id: unknown, change: Partial<ChatMessage>): boolean {
  const known = findMessage(id)
  if (!known) return false
  const changed = { ...known, ...change }
  state.currentMessages = state.currentMessages.map(message => (message === known ? changed : message))
  return true
}

export function removeMessage(id: unknown) {
  state.currentMessages = state.currentMessages.filter(message => !isSame(message.id, id))
}
