import { watch } from 'vue'
import { isStored, received, temporaryId } from '#core/chat/thread.ts'
import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { isFile, unsentFiles } from '#core/page/unsent-files.ts'
import { isUnsent, type UnsentMessage, unsentMessages } from '#core/page/unsent-messages.ts'
import type { ChatMessage, ChatMessageType, ReplyPreview } from '#core/records/chat.ts'
import type { GatedFeature, GateRefusal } from '#core/records/gates.ts'
import { newClientId } from '#core/text/client-id.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useConnectionState } from '../../realtime/useConnectionState.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { deleteMessage, type SentMessage } from '../api.ts'
import type { Thread } from '../thread/useThread.ts'
import { deliver } from './deliver.ts'

interface Options {
  otherUserId: string
  profileSecureId: string
  thread: Thread
  /** The person may not write yet. Tells whether the text has found another place than the thread. */
  onGate: (feature: GatedFeature, text: string) => boolean
  /** A message is about to show. */
  onWrite: () => void
  onSent: (message: ChatMessage) => void
}
interface Draft {
  content: string
  type?: ChatMessageType
  replyTo?: ReplyPreview | null
}

/**
 * `gated`: the person may not write yet. `broken`: the backend is in trouble. `unclear`: it may have arrived. `waits`:
 * it goes out again by itself.
 */
type Outcome = 'sent' | 'gated' | 'failed' | 'broken' | 'unclear' | 'waits'

/** Brings what somebody writes here to the other person: once each, in order, as soon as there is a connection. */
export function useSending({ otherUserId, profileSecureId, thread, onGate, onWrite, onSent }: Options) {
  const { isConnected } = useConnectionState()
  const toast = useToast()
  const isLeft = useIsLeft()
  const socket = useSocket()
  const writer = Number(whoIsHere())
  const recipient_id = Number(otherUserId)
  const kept = unsentMessages(writer, otherUserId, profileSecureId)
  const files = unsentFiles(writer)
  /** Failed for want of an answer: they may have arrived, and go out again with the others that wait. */
  const unanswered = new Set<string>()
  /** Taken back before the backend had a number for them, and whether it was told since. */
  const takenBack = new Map<string, boolean>()

  const shown = (clientId: string) => thread.messages.value.find(({ client_id }) => client_id === clientId)
  const waiting = () =>
    thread.messages.value.filter(
      (message): message is UnsentMessage =>
        isUnsent(message) && (message.status === 'queued' || unanswered.has(message.client_id)),
    )

  /** A message that shows before the backend has it. */
  function placeholder(
    kind: string | undefined,
    { content, type = 'text', replyTo = null }: Draft,
  ): UnsentMessage {
    onWrite()
    return {
      id: temporaryId(kind),
      client_id: newClientId(),
      content,
      message_type: type,
      sender_id: writer,
      recipient_id,
      is_mine: true,
      created_at: new Date().toISOString(),
      status: 'sending',
      reply_data: replyTo,
    }
  }

  function mark(message: UnsentMessage, status: 'sending' | 'queued' | 'failed', isUnanswered = false) {
    if (isUnanswered) unanswered.add(message.client_id)
    else unanswered.delete(message.client_id)
    const marked = { ...message, status }
    thread.put(marked)
    kept.keep(marked, isUnanswered)
  }

  /** The device needn't keep it any more. */
  function letGo(message: Pick<UnsentMessage, 'client_id' | 'message_type'>) {
    kept.drop(message.client_id)
    unanswered.delete(message.client_id)
    if (isFile(message)) void files.drop(message.client_id)
  }

  /** The backend has it, and says so with the stored message or a part of it. */
  async function settle(message: UnsentMessage, reply: SentMessage | null) {
    const { client_id } = message
    letGo(message)
    const stored = received(reply ?? {})
    const sent: ChatMessage = {
      ...message,
      ...stored,
      id: stored.id ?? message.id,
      client_id,
      sender_id: writer,
      recipient_id,
      status: stored.status ?? 'sent',
      is_mine: true,
      reactions: stored.reactions ?? [],
      reply_data: stored.reply_data ?? message.reply_data,
    }
    if (takenBack.has(client_id)) return destroy(sent)
    thread.put(sent)
    onSent(sent)
  }

  /** Its number is known now. Echo and reply both tell it. */
  async function destroy(message: ChatMessage) {
    const clientId = message.client_id!
    if (!isStored(message) || takenBack.get(clientId)) return
    takenBack.set(clientId, true)
    try {
      await deleteMessage(message.id)
      socket.emit('delete_message', { message_id: Number(message.id) })
    } catch {
      takenBack.delete(clientId)
      thread.put(message)
      toast.show('Could not delete message. Please try again.', 'error')
    }
  }

  /** How often the connection has come back. */
  let returns = 0

  /** Sends a message, which shows at once, and tells how that went. */
  async function attempt(message: UnsentMessage): Promise<Outcome> {
    const { client_id, content, message_type = 'text', reply_data } = message
    mark(message, 'sending')
    const before = returns
    try {
      const answered = reply_data && isStored(reply_data) ? { reply_to_id: reply_data.id } : undefined
      const reply = await deliver(writer, { recipient_id, content, message_type, client_id, ...answered })
      await settle(message, { ...reply, content, message_type })
      return 'sent'
    } catch (thrown) {
      const { status, rawDetail } = thrown as ApiErrorShape
      const now = shown(client_id)
      // Its echo came, or it was taken back, or its writer has left and finds it here when they return.
      if (!now || isStored(now) || Number(whoIsHere()) !== writer) return 'sent'
      const refusal = rawDetail as Partial<GateRefusal> | undefined
      if (status === 403 && refusal?.error === 'feature_gate_blocked') {
        if (onGate(refusal.gate ?? 'message', message_type === 'text' ? content : '')) forget(message)
        else mark(message, 'failed')
        return 'gated'
      }
      const mayHaveArrived = !status || isUnclear(thrown)
      // The answer got lost with the old connection.
      const isBack = mayHaveArrived && returns > before
      if (isConnected.value && !isBack) mark(message, 'failed', mayHaveArrived)
      else mark(message, 'queued')
      if (isBack) {
        setTimeout(flush)
        return 'waits'
      }
      if (mayHaveArrived) return 'unclear'
      return (status ?? 0) >= 500 ? 'broken' : 'failed'
    }
  }

  function forget(message: UnsentMessage) {
    letGo(message)
    thread.remove(shown(message.client_id))
  }

  let isFlushing = false
  /** Sends what waits, oldest first, until something goes wrong. */
  async function flush() {
    if (isFlushing) return
    isFlushing = true
    for (let next = waiting()[0]; next && isConnected.value && !isLeft(); next = waiting()[0])
      if ((await attempt(next)) !== 'sent') break
    isFlushing = false
  }
  watch(isConnected, isUp => {
    if (!isUp) return
    returns++
    void flush()
  })

  async function tell(message: UnsentMessage, failure: string) {
    const outcome = await attempt(message)
    const words: Partial<Record<Outcome, string>> = { failed: failure, broken: failure, unclear: UNCLEAR }
    if (words[outcome] && !isLeft()) toast.show(words[outcome], 'error')
    // Others may have waited behind it.
    if (outcome === 'sent') void flush()
  }

  async function sendText(content: string, replyTo?: ReplyPreview | null) {
    const message = placeholder(undefined, { content, replyTo })
    if (!isConnected.value || waiting().length) {
      mark(message, 'queued')
      return flush()
    }
    const outcome = await attempt(message)
    if (outcome === 'broken' && !isLeft())
      toast.show('Message could not be delivered — tap to retry', 'error')
  }

  /** For what is chosen rather than typed. `failure` is told when it doesn't go out. */
  async function sendChosen(kind: string, draft: Draft, failure: string) {
    await tell(placeholder(kind, draft), failure)
  }

  async function retry(message: UnsentMessage) {
    if (!isConnected.value) return mark(message, 'queued')
    await tell(message, 'Could not send message. Please try again.')
  }

  /** Takes back what has no number yet. */
  function takeBack(message: UnsentMessage) {
    if (message.status === 'sending') takenBack.set(message.client_id, false)
    forget(message)
  }

  /** The writer's own copy of a message has come, perhaps before the reply. Tells whether it is still wanted. */
  function confirm(message: ChatMessage): boolean {
    const { client_id, message_type } = message
    if (!client_id) return true
    letGo({ client_id, message_type })
    if (!takenBack.has(client_id)) return true
    void destroy(message)
    return false
  }

  // What an earlier opening of the chat has left.
  for (const message of kept.list()) if (!shown(message.client_id)) thread.put(message)
  void flush()

  return { isConnected, placeholder, settle, sendText, sendChosen, retry, takeBack, confirm, flush }
}
export type Sending = ReturnType<typeof useSending>
