import { onScopeDispose } from 'vue'
import { isStored } from '#core/chat/thread.ts'
import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import { type UnsentFile, unsentFiles } from '#core/page/unsent-files.ts'
import type { UnsentMessage } from '#core/page/unsent-messages.ts'
import type { ChatMessage, ChatMessageType } from '#core/records/chat.ts'
import { withoutPlace } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { useConnectionState } from '../../realtime/useConnectionState.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { type SentMessage, uploadFile } from '../api.ts'
import { keepOwnPicture } from '../message/pictures.ts'
import type { Thread } from '../thread/useThread.ts'
import type { Sending } from './useSending.ts'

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
  /** It has arrived, at whichever attempt. */
  onSent?: () => void
}
type Waiting = Pick<Upload, 'file' | 'fields' | 'onSent'>

/** Not of one screen: whoever leaves a chat and comes back finds what is on its way. */
const onTheWay = new Map<string, Promise<SentMessage | null>>()

/** Files on their way to the other person. They outlive the chat and the app, to be sent again. */
export function useUploads(recipientId: string, thread: Thread, { placeholder, settle }: Sending) {
  const toast = useToast()
  const { isOffline } = useConnectionState()
  const writer = Number(whoIsHere())
  const kept = unsentFiles(writer)
  const uploads = new Map<string, Waiting>()
  let running = 0
  /** Own messages that came while files went out. They don't tell of which file they are the copy; the replies do. */
  const held: ChatMessage[] = []

  /** Where voice notes can be heard until the backend has them. */
  const addresses = new Set<string>()
  onScopeDispose(() => addresses.forEach(URL.revokeObjectURL), true)

  /** The message as it shows until then. */
  function withFile(message: UnsentMessage, upload: Waiting): UnsentMessage {
    uploads.set(message.client_id, upload)
    keepOwnPicture(message.client_id, upload.file)
    if (message.message_type !== 'voice_message') return message
    const voiceBlobUrl = URL.createObjectURL(upload.file)
    addresses.add(voiceBlobUrl)
    return { ...message, voiceBlobUrl }
  }

  async function bring({ client_id }: UnsentMessage, { file, fields }: Waiting) {
    const form = new FormData()
    // Sent again after a lost answer, it is the same file.
    for (const [name, value] of Object.entries({ recipient_id: recipientId, ...fields, client_id }))
      form.set(name, value)
    form.set('file', await withoutPlace(file))
    if (Number(whoIsHere()) !== writer) throw new Error('Signed out')
    return uploadFile(form)
  }

  /** Tells whether the file has arrived. */
  async function send(message: UnsentMessage, upload: Waiting, failure?: string): Promise<boolean> {
    const { client_id } = message
    /** Without a network nothing has left the phone. */
    const mayArrive = !isOffline.value
    running++
    thread.put({ ...message, status: 'sending' })
    try {
      const sending = onTheWay.get(client_id) ?? bring(message, upload)
      onTheWay.set(client_id, sending)
      const reply = await sending.finally(() => onTheWay.delete(client_id))
      uploads.delete(client_id)
      await settle(message, {
        status: reply?.delivered ? 'delivered' : 'sent',
        ...reply,
        client_id: undefined,
      })
      upload.onSent?.()
      return true
    } catch (error) {
      const shown = thread.messages.value.find(each => each.client_id === client_id)
      // Its writer's own copy has come: only the answer got lost.
      if (shown && isStored(shown)) {
        uploads.delete(client_id)
        upload.onSent?.()
        return true
      }
      // Its writer may have taken it back, or left.
      if (Number(whoIsHere()) !== writer || !uploads.has(client_id)) return false
      thread.put({ ...message, status: 'failed' })
      if (failure) toast.show(mayArrive && isUnclear(error) ? UNCLEAR : failure, 'error')
      return false
    } finally {
      running--
      if (!running) for (const message of held.splice(0)) thread.put(message)
    }
  }

  /** What an earlier opening of the chat has left. Nobody knows whether it has arrived: its writer looks, and decides. */
  async function restore({ message, otherUserId, ...upload }: UnsentFile) {
    const isHere = thread.messages.value.some(({ client_id }) => client_id === message.client_id)
    if (otherUserId !== recipientId || isHere) return
    const shown = withFile(message, upload)
    if (onTheWay.has(message.client_id)) await send(shown, upload)
    else thread.put({ ...shown, status: 'failed' })
  }
  void kept.list().then(files => files.forEach(restore))

  return {
    upload({ kind, content, failure, ...upload }: Upload): Promise<boolean> {
      const { file, fields } = upload
      const message = {
        ...placeholder(kind, { content, type: fields.message_type as ChatMessageType }),
        is_self_destruct: fields.is_self_destruct === 'true',
      }
      void kept.keep({ otherUserId: recipientId, message, file, fields })
      return send(withFile(message, upload), upload, failure)
    },
    /** Nothing when the message has no file. */
    again(message: UnsentMessage): Promise<boolean> | undefined {
      const upload = uploads.get(message.client_id)
      return upload && send(message, upload, 'Could not send message. Please try again.')
    },
    drop: (message: UnsentMessage) => uploads.delete(message.client_id),
    /** Tells whether this own message has to wait for the replies. */
    hold(message: ChatMessage): boolean {
      if (!running || message.client_id) return false
      held.push(message)
      return true
    },
  }
}
export type Uploads = ReturnType<typeof useUploads>
