/*
 * Requests that add or remove a reaction and delete a message. Both reaction calls answer with the
 * message's full set, so a caller can replace what it shows.
 */
import { service } from '#core/page/service.ts'
import type { ChatMessage, MessageReaction } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'

/** All that the message has now. */
type Reactions = { reactions?: MessageReaction[] }
const reactions = (id: ChatMessage['id']) => `/api/messages/${segment(id)}/reactions`

export const addReaction = (id: ChatMessage['id'], emoji: string) =>
  service.post<Reactions>(reactions(id), { emoji })
/**
 * No emoji is sent: the message's id alone says what to take back.
 */
export const removeReaction = (id: ChatMessage['id']) => service.del<Reactions>(reactions(id))
export const deleteMessage = (id: ChatMessage['id']) => service.del(`/api/messages/delete/${segment(id)}`)
