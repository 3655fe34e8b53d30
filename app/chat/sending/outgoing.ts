import { effectScope, watch } from 'vue'
import { deleteMessage, fetchNewest, sendMessage, uploadFile } from '#core/chat/api.ts'
import { notSent } from '#core/chat/not-sent.ts'
import { conversationWith } from '#core/chat/own-conversations.ts'
import { formOf, requestOf, Sending } from '#core/chat/sending.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { unsentMessages } from '#core/page/unsent-messages.ts'
import { listen } from '#core/realtime/listen.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { withoutPlace } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { useConnectionState } from '../../realtime/useConnectionState.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { refusedGate } from '../../trust/useFeatureGates.ts'
import { keepOwnPicture } from '../message/pictures.ts'
import type { Thread } from '../thread/useThread.ts'
import { draftText } from './draft-text.ts'

/** An open chat, as far as what is sent to its other person concerns it. */
export interface OpenChat {
  userId: number
  thread: Pick<Thread, 'put' | 'remove' | 'messages'>
  /** The person may not write yet. */
  onGate: (feature: GatedFeature) => void
  onSent: (message: ChatMessage) => void
}
/** The latest one last. */
export const openChats = new Set<OpenChat>()
const chatsWith = (userId: number) => [...openChats].filter(chat => chat.userId === userId)

function begin(writer: number) {
  const { isConnected } = useConnectionState()
  const store = unsentMessages(writer)
  const isWriterHere = () => Number(whoIsHere()) === writer
  const sending: Sending = new Sending({
    isWriterHere,
    isConnected: () => isConnected.value,
    async ask(one) {
      if (!one.file) return sendMessage(requestOf(one))
      const form = formOf(one, await withoutPlace(one.file))
      if (!isWriterHere()) throw new Error('Signed out')
      return uploadFile(form)
    },
    read: fetchNewest,
    async unsend(id) {
      await deleteMessage(id)
      useSocket().emit('delete_message', { message_id: Number(id) })
    },
    show(message, { userId }) {
      for (const { thread } of chatsWith(userId)) thread.put(message)
    },
    hide({ client_id }, { userId }) {
      for (const { thread } of chatsWith(userId))
        thread.remove(thread.messages.value.find(message => message.client_id === client_id))
    },
    onSent: (message, { userId }) => chatsWith(userId).at(-1)?.onSent(message),
    staysRefused({ message, to: { userId } }, failure) {
      const gate = refusedGate(failure, 'message')
      if (!gate) return true
      chatsWith(userId).at(-1)?.onGate(gate)
      // The text goes back to where it was typed, unless another one stands there by now.
      const draft = draftText(String(userId))
      if (message.message_type !== 'text' || draft.value) return true
      draft.value = message.content
      return false
    },
    onFailed(one) {
      const { userId } = one.to
      if (!chatsWith(userId).length)
        useToast().showOnce(notSent(one, conversationWith(userId)?.other_user_name), 'error')
    },
    store,
  })
  sending.restore(store.list())
  void store.listFiles().then(files => {
    if (!isWriterHere()) return
    // Whoever is asked to send a picture again sees which one it is.
    for (const { message, file } of files) keepOwnPicture(message.client_id, file!)
    sending.restore(files)
  })
  const scope = effectScope(true)
  scope.run(() => watch(isConnected, isUp => isUp && sending.resume()))
  // The writer's own copy tells that a message has arrived, also after they have left its chat.
  const stopListening = listen(useSocket(), { new_message: message => void sending.confirm(message) })
  sending.resume()
  return {
    writer,
    sending,
    stop() {
      scope.stop()
      stopListening()
    },
  }
}

let current: ReturnType<typeof begin> | undefined
function end() {
  current?.stop()
  current?.sending.clear()
  current = undefined
}
atSessionEnd(end)

/** What the signed-in person has sent and isn't confirmed, whichever chat is open: it goes on when they leave one. */
export function ownSending(): Sending {
  const writer = Number(whoIsHere())
  if (current?.writer !== writer) {
    end()
    current = begin(writer)
  }
  return current!.sending
}
