import type { ChatMessage, MessageReaction } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'

/** All that the message has now. */
type Reactions = { reactions?: MessageReaction[] }
const reactions = (id: ChatMessage['id']) => `/api/messages/${segment(id)}/reactions`
const NOW = { now: true }

export const addReaction = (id: ChatMessage['id'], emoji: string) =>
  window.ApiUtils!.post<Reactions>(reactions(id), { emoji }, NOW)
export const removeReaction = (id: ChatMessage['id']) =>
  window.ApiUtils!.delete<Reactions>(reactions(id), NOW)
export const deleteMessage = (id: ChatMessage['id']) =>
  window.ApiUtils!.delete(`/api/messages/delete/${segment(id)}`, NOW)
