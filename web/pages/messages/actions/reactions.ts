import { hasReacted } from '#core/chat/reactions.ts'
import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { ChatMessage, MessageReaction } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { state } from '../state.ts'
import { changeMessage } from '../timeline/messages.ts'
import { addReaction, removeReaction } from './api.ts'
import { hideReactionPicker } from './tools.ts'

type Message = Pick<Readonly<ChatMessage>, 'id'>

export const hasReactionFromMe = (reaction: MessageReaction) =>
  hasReacted(reaction, Number(state.currentUser.id))

/** Shows what the service says that a message has now. */
function take({ id }: Message, reply: { reactions?: MessageReaction[] }) {
  hideReactionPicker()
  if (Array.isArray(reply?.reactions)) changeMessage(id, { reactions: reply.reactions })
}

export async function onReactionSelect(message: Message, emoji: string) {
  try {
    take(message, await addReaction(message.id, emoji))
  } catch (error) {
    hideReactionPicker()
    const refused = 'Could not add reaction. Please try again.'
    useToast().show(shortText((error as ApiErrorShape).detail, refused), 'error')
  }
}
/** One that can't be taken back stays without a word. */
export async function onReactionRemove(message: Message) {
  try {
    take(message, await removeReaction(message.id))
  } catch {
    hideReactionPicker()
  }
}

/** A press on a reaction gives it, or takes it back. */
export const toggleReaction = (message: Message, emoji: string, isGiven: boolean) =>
  isGiven ? onReactionRemove(message) : onReactionSelect(message, emoji)
