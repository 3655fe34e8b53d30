import { isStored } from '#core/chat/thread.ts'
import type { UnsentMessage } from '#core/page/unsent-messages.ts'
import type { ChatMessage, ChatMessageType } from '#core/records/chat.ts'
import { withoutPlace } from '#ui/images.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { uploadFile } from '../api.ts'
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
  /** More for the message as it shows meanwhile. */
  shown?: Partial<ChatMessage>
  /** It has arrived, at whichever attempt. */
  onSent?: () => void
}

/** Files on their way to the other person. They are kept as long as the chat is open, to be sent again. */
export function useUploads(recipientId: string, thread: Thread, { placeholder, settle }: Sending) {
  const uploads = new Map<string, Upload>()
  let running = 0
  /** Own messages that came while files went out. They don't tell of which file they are the copy; the replies do. */
  const held: ChatMessage[] = []

  /** Tells whether the file has arrived. */
  async function send(message: UnsentMessage, { file, fields, onSent }: Upload): Promise<boolean> {
    const form = new FormData()
    for (const [name, value] of Object.entries({ recipient_id: recipientId, ...fields }))
      form.set(name, value)
    const writer = whoIsHere()
    running++
    thread.put({ ...message, status: 'sending' })
    try {
      form.set('file', await withoutPlace(file))
      // Sent again after a lost answer, it is the same file.
      form.set('client_id', message.client_id)
      const reply = await uploadFile(form)
      uploads.delete(message.client_id)
      await settle(message, {
        status: reply?.delivered ? 'delivered' : 'sent',
        ...reply,
        client_id: undefined,
      })
      onSent?.()
      return true
    } catch {
      const shown = thread.messages.value.find(({ client_id }) => client_id === message.client_id)
      // Its writer's own copy has come: only the answer got lost.
      if (shown && isStored(shown)) {
        uploads.delete(message.client_id)
        onSent?.()
        return true
      }
      if (writer === whoIsHere() && uploads.has(message.client_id))
        thread.put({ ...message, status: 'failed' })
      return false
    } finally {
      running--
      if (!running) for (const message of held.splice(0)) thread.put(message)
    }
  }

  return {
    upload(upload: Upload): Promise<boolean> {
      const message = {
        ...placeholder(upload.kind, { content: upload.content }),
        message_type: upload.fields.message_type as ChatMessageType,
        is_self_destruct: upload.fields.is_self_destruct === 'true',
        ...upload.shown,
      }
      uploads.set(message.client_id, upload)
      keepOwnPicture(message.client_id, upload.file)
      return send(message, upload)
    },
    /** Nothing when the message has no file, or none any more. */
    again(message: UnsentMessage): Promise<boolean> | undefined {
      const upload = uploads.get(message.client_id)
      return upload && send(message, upload)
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
