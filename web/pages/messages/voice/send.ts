import { received } from '#core/chat/thread.ts'
import { useToast } from '#ui/useToast.ts'
import { changeDraft, type Partner } from '../composer/drafts.ts'
import {
  beginSending,
  endSending,
  failureLine,
  findSending,
  holdingCopies,
  keepFailed,
  markSending,
} from '../composer/outgoing.ts'
import { uploadFile } from '../files/api.ts'
import { keepFile, renameFile } from '../files/loaded.ts'

export interface FinishedNote {
  bytes: Blob
  /** Seconds, with a fraction. */
  duration: number
  to: Partner
  /** It can be heard once. */
  isOnce: boolean
}

/** Shows a note at once and uploads it. One that doesn't arrive stays, to be sent again. */
export async function sendVoiceMessage({ bytes, duration, to, isOnce }: FinishedNote) {
  const seconds = Math.round(duration)
  const message = beginSending(
    to,
    { content: `Voice: ${seconds}`, message_type: 'voice_message', is_self_destruct: isOnce },
    'voice',
  )
  keepFile(message, bytes)

  const form = new FormData()
  form.set('recipient_id', String(to.other_user_id))
  // Whatever the recorder wrote: players look into the file.
  form.set('file', new File([bytes], 'voice.webm', { type: 'audio/webm' }))
  form.set('message_type', 'voice_message')
  form.set('duration_seconds', String(seconds))
  if (isOnce) form.set('is_self_destruct', 'true')
  form.set('client_id', message.client_id)

  const again = () => holdingCopies(upload)
  async function upload() {
    markSending(message)
    if (isOnce) changeDraft(to, { selfDestructMode: false })
    try {
      const reply = await uploadFile(form)
      renameFile(message, { id: received(reply).id ?? message.id })
      endSending(to, message, reply, '🎤 Voice message')
      useToast().show('Voice message sent', 'success')
    } catch (error) {
      if (!findSending(message)) return
      keepFailed(message, again)
      if (isOnce) changeDraft(to, { selfDestructMode: true })
      useToast().show(failureLine(error, 'Failed to send voice message'), 'error')
    }
  }
  await again()
}
