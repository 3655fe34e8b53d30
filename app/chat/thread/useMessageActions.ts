/*
 * Gives the messages of one thread their actions: reacting, unsending and retrying. Each starts
 * from an id and looks the message up in the thread when it is used, so a copy held by the screen
 * is never what gets changed. Unsending shows its result before the backend answers and takes it
 * back on failure, while a message that isn't stored never gets as far as the backend.
 */
import { addReaction, deleteMessage, removeReaction } from '#core/chat/api.ts'
import { reacting } from '#core/chat/reacting.ts'
import { isStored } from '#core/chat/thread.ts'
import { unsend as askToUnsend } from '#core/chat/unsend.ts'
import { unclearOr } from '#core/errors/unclear.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import type { ChatSending } from '../sending/useSending.ts'
import type { Thread } from './useThread.ts'

/** What can be done with a message that is there. */
export function useMessageActions(thread: Thread, sending: ChatSending) {
  const toast = useToast()
  const haptics = useHaptics()

  const reactions = reacting({
    me: () => Number(whoIsHere()),
    // Only stored messages can carry reactions. The ids are compared strictly here, whereas
    // thread.find compares them as strings.
    find: id => thread.messages.value.filter(isStored).find(message => message.id === id),
    show(id, given) {
      const message = thread.find(id)
      if (message) message.reactions = given
    },
    add: addReaction,
    remove: removeReaction,
    reload: thread.reload,
    fail(error, isAdding) {
      const words = `Could not ${isAdding ? 'add' : 'remove'} reaction. Please try again.`
      toast.show(unclearOr(error, words), 'error')
    },
  })

  async function unsend({ id }: ChatMessage) {
    void haptics.impact('medium')
    // thread.remove compares by identity, so it needs the very object that the thread hands out,
    // not the one passed in.
    const message = thread.find(id)
    if (!message) return
    if (sending.takeBack(message)) return
    thread.remove(message)
    if (!isStored(message)) return
    try {
      await askToUnsend(() => deleteMessage(id))
      // A reload that began before may have brought it back.
      thread.remove(thread.find(id))
      toast.show('Message deleted', 'info')
      useSocket().emit('delete_message', { message_id: Number(id) })
    } catch (error) {
      // It was taken out before the request, so a failure has to bring it back.
      thread.putBack(message)
      toast.show(unclearOr(error, 'Could not delete message. Please try again.'), 'error')
    }
  }

  async function retry({ id }: ChatMessage) {
    const message = thread.find(id)
    const one = sending.find(message?.client_id)
    if (!one) return
    void haptics.tap()
    await sending.retry(one.message)
  }

  return {
    toggleReaction: ({ messageId, emoji }: { messageId: ChatMessage['id']; emoji: string }) =>
      reactions.toggle(messageId, emoji),
    hearReactions: reactions.hear,
    unsend,
    retry,
  }
}
