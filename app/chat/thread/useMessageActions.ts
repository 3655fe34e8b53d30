import { hasReacted, reactionsOf, toggled } from '#core/chat/reactions.ts'
import { isStored } from '#core/chat/thread.ts'
import { isUnsent } from '#core/page/unsent-messages.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { addReaction, deleteMessage, removeReaction } from '../api.ts'
import type { Sending } from '../sending/useSending.ts'
import type { Uploads } from '../sending/useUploads.ts'
import type { Thread } from './useThread.ts'

/** What can be done with a message that is there. */
export function useMessageActions(thread: Thread, sending: Sending, uploads: Uploads) {
  const toast = useToast()
  const haptics = useHaptics()

  async function toggleReaction({ messageId, emoji }: { messageId: ChatMessage['id']; emoji: string }) {
    const message = thread.find(messageId)
    if (!message || !isStored(message)) return
    const me = Number(whoIsHere())
    const before = message.reactions
    const reactions = reactionsOf(message)
    const isOwn = reactions.some(entry => entry.emoji === emoji && hasReacted(entry, me))
    message.reactions = toggled(reactions, emoji, me)
    try {
      if (isOwn) return void (await removeReaction(messageId))
      const reply = await addReaction(messageId, emoji)
      const now = thread.find(messageId)
      if (now && Array.isArray(reply?.reactions)) now.reactions = reply.reactions
    } catch {
      const now = thread.find(messageId)
      if (now) now.reactions = before
      toast.show(`Could not ${isOwn ? 'remove' : 'add'} reaction. Please try again.`, 'error')
    }
  }

  async function unsend({ id }: ChatMessage) {
    void haptics.impact('medium')
    const message = thread.find(id)
    if (!message) return
    if (isUnsent(message)) {
      uploads.drop(message)
      return sending.takeBack(message)
    }
    const place = thread.messages.value.indexOf(message)
    thread.remove(message)
    if (!isStored(message)) return
    try {
      await deleteMessage(id)
      // A reload that began before may have brought it back.
      thread.remove(thread.find(id))
      toast.show('Message deleted', 'info')
      useSocket().emit('delete_message', { message_id: Number(id) })
    } catch {
      if (!thread.find(id)) thread.messages.value.splice(place, 0, message)
      toast.show('Could not delete message. Please try again.', 'error')
    }
  }

  async function retry({ id }: ChatMessage) {
    const message = thread.find(id)
    if (!message || !isUnsent(message)) return
    void haptics.tap()
    await (uploads.again(message) ?? sending.retry(message))
  }

  return { toggleReaction, unsend, retry }
}
