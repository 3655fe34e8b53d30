import { onScopeDispose } from 'vue'
import type { Failure, Outgoing, UnsentMessage } from '#core/chat/sending.ts'
import { isStored, temporaryId } from '#core/chat/thread.ts'
import { isUnclear, unclearOr } from '#core/errors/unclear.ts'
import type { ChatMessage, ChatMessageType, ReplyPreview } from '#core/records/chat.ts'
import { newClientId } from '#core/text/client-id.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useConnectionState } from '../../realtime/useConnectionState.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { refusedGate } from '../../trust/useFeatureGates.ts'
import { keepOwnPicture } from '../message/pictures.ts'
import type { Thread } from '../thread/useThread.ts'
import { type OpenChat, openChats, ownSending } from './outgoing.ts'

interface Options extends Pick<OpenChat, 'onGate' | 'onSent'> {
  otherUserId: string
  profileSecureId: string
  thread: Thread
  /** A message is about to show. */
  onWrite: () => void
}
interface Draft {
  content: string
  type?: ChatMessageType
  replyTo?: ReplyPreview | null
}
export interface Upload {
  file: File
  /** Between "temp-" and the time of the message's id. */
  kind: string
  /** What the message says of the file: "File: bill.pdf". */
  content: string
  /** `message_type` and whatever else goes with the file. */
  fields: Record<string, string>
  /** Told when it doesn't arrive. */
  failure: string
}

/** Brings what somebody writes in one chat to the other person. */
export function useSending({ otherUserId, profileSecureId, thread, onGate, onWrite, onSent }: Options) {
  const { isConnected } = useConnectionState()
  const toast = useToast()
  const isLeft = useIsLeft()
  const sending = ownSending()
  const to = { userId: Number(otherUserId), secureId: profileSecureId }

  const chat: OpenChat = { userId: to.userId, thread, onGate, onSent }
  openChats.add(chat)
  onScopeDispose(() => openChats.delete(chat))

  /** Where voice notes can be heard until the backend has them. */
  const addresses = new Set<string>()
  onScopeDispose(() => addresses.forEach(URL.revokeObjectURL), true)
  function show({ message, file }: Outgoing) {
    if (message.message_type !== 'voice_message' || !file) return thread.put(message)
    const voiceBlobUrl = URL.createObjectURL(file)
    addresses.add(voiceBlobUrl)
    thread.put({ ...message, voiceBlobUrl })
  }
  for (const one of sending.to(to.userId)) show(one)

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
      sender_id: Number(whoIsHere()),
      recipient_id: to.userId,
      is_mine: true,
      created_at: new Date().toISOString(),
      status: 'sending',
      reply_data: replyTo,
    }
  }

  /** Tells what went wrong, as long as its writer is here. */
  function tell(failure: Failure | undefined, words: string) {
    // A closed gate says it by itself.
    if (failure && !isLeft() && !refusedGate(failure, 'message'))
      toast.show(unclearOr(failure, words), 'error')
  }
  const send = (message: UnsentMessage) => sending.send({ to, message, after: thread.newestId() })

  return {
    isConnected,
    placeholder,
    async sendText(content: string, replyTo?: ReplyPreview | null) {
      const failure = await send(placeholder(undefined, { content, replyTo }))
      // Other failures show at the message itself.
      if (Number(failure?.status) >= 500 && !isUnclear(failure))
        tell(failure, 'Message could not be delivered — tap to retry')
    },
    /** For what is chosen rather than typed. `words` are told when it doesn't go out. */
    sendChosen: async (kind: string, draft: Draft, words: string) =>
      tell(await send(placeholder(kind, draft)), words),
    /** Tells whether the file has arrived. */
    async upload({ file, kind, content, fields, failure: words }: Upload): Promise<boolean> {
      const message: UnsentMessage = {
        ...placeholder(kind, { content, type: fields.message_type as ChatMessageType }),
        is_self_destruct: fields.is_self_destruct === 'true',
      }
      keepOwnPicture(message.client_id, file)
      const one: Outgoing = { to, message, file, fields, after: thread.newestId() }
      show(one)
      tell(await sending.send(one), words)
      return !sending.find(message.client_id)
    },
    async retry({ client_id }: UnsentMessage) {
      tell(await sending.retry(client_id), 'Could not send message. Please try again.')
    },
    /** Takes back what has no number yet. Tells whether that is so. */
    takeBack({ client_id, id }: ChatMessage): boolean {
      if (isStored({ id }) || !sending.find(client_id)) return false
      sending.takeBack(client_id!)
      return true
    },
    /** What waits may go out by now. */
    flush: () => sending.flush(to.userId),
    find: sending.find,
    confirm: sending.confirm.bind(sending),
    hold: sending.copies.hold,
    hearDeleted: sending.hearDeleted,
  }
}
export type ChatSending = ReturnType<typeof useSending>
