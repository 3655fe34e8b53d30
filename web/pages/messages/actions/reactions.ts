/*
 * Connects the shared reaction logic to this page's messages, requests and toasts. A press goes
 * through `toggle` and news from elsewhere through `hear`, both on the same instance, so that each
 * can take account of the other.
 */
import { addReaction, removeReaction } from '#core/chat/api.ts'
import { reacting } from '#core/chat/reacting.ts'
import { hasReacted } from '#core/chat/reactions.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { ChatMessage, MessageReaction } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { state } from '../state.ts'
import { loadMessages } from '../timeline/load.ts'
import { changeMessage, findMessage } from '../timeline/messages.ts'
import { hideReactionPicker } from './tools.ts'

type Message = Pick<Readonly<ChatMessage>, 'id'>

export const hasReactionFromMe = (reaction: MessageReaction) =>
  hasReacted(reaction, Number(state.currentUser.id))

const reactions = reacting({
  // A function, so that the id is read when needed and not once when the module loads.
  me: () => Number(state.currentUser.id),
  find: findMessage,
  show: (id, given) => void changeMessage(id, { reactions: given }),
  add: addReaction,
  remove: removeReaction,
  // Reads whichever conversation is open at that moment.
  reload: () => loadMessages(state.selectedConversation?.other_user_id),
  fail(error, isAdding) {
    // One that can't be taken back stays without a word.
    if (isAdding) useToast().show(failureText(error, 'Could not add reaction. Please try again.'), 'error')
  },
})
export const hearReactions = reactions.hear

/** A press on a reaction gives it, or takes it back. */
export function toggleReaction({ id }: Message, emoji: string) {
  // Closes the picker at once instead of waiting for the service's answer.
  hideReactionPicker()
  return reactions.toggle(id, emoji)
}
