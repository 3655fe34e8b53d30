import { received } from '#core/chat/thread.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { UnsentFile } from '#core/page/unsent-files.ts'
import { useToast } from '#ui/useToast.ts'
import { changeDraft, type Partner } from '../composer/drafts.ts'
import {
  beginSending,
  endSending,
  failureLine,
  findSending,
  holdingCopies,
  keepFailed,
  keptFiles,
  markSending,
  takeUp,
} from '../composer/outgoing.ts'
import { uploadFile } from '../files/api.ts'
import { keepFile, renameFile } from '../files/loaded.ts'
import { isStillHere } from '../start/current-user.ts'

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
  const otherUserId = String(to.other_user_id)
  const note = {
    otherUserId,
    message,
    // Whatever the recorder wrote: players look into the file.
    file: new File([bytes], 'voice.webm', { type: 'audio/webm' }),
    fields: {
      recipient_id: otherUserId,
      message_type: 'voice_message',
      duration_seconds: String(seconds),
      ...(isOnce && { is_self_destruct: 'true' }),
    },
  }
  void keptFiles().keep(note)
  await holdingCopies(() => upload(note))
}

async function upload(note: UnsentFile) {
  const { message, file, fields } = note
  const to = { other_user_id: message.recipient_id!, other_profile_secure_id: '' }
  const isOnce = !!message.is_self_destruct
  const form = new FormData()
  for (const [name, value] of Object.entries({ ...fields, client_id: message.client_id }))
    form.set(name, value)
  form.set('file', file)
  markSending(message)
  if (isOnce) changeDraft(to, { selfDestructMode: false })
  try {
    if (!isStillHere()) throw new Error('Somebody else is here')
    const reply = await uploadFile(form)
    renameFile(message, { id: received(reply).id ?? message.id })
    endSending(to, message, reply, '🎤 Voice message')
    useToast().show('Voice message sent', 'success')
  } catch (error) {
    if (!findSending(message)) return
    // What was refused lasts as long as the page.
    if ((error as ApiErrorShape).status && !isUnclear(error)) void keptFiles().drop(message.client_id)
    keepFailed(message, () => holdingCopies(() => upload(note)))
    if (isOnce) changeDraft(to, { selfDestructMode: true })
    useToast().show(failureLine(error, 'Failed to send voice message'), 'error')
  }
}

/** Notes that an earlier page has left. Whoever spoke them sees whether they have arrived, and sends them again if not. */
export async function restoreNotes() {
  for (const note of await keptFiles().list()) {
    const message = { ...note.message, status: 'failed' as const }
    if (findSending(message)) continue
    keepFile(message, note.file)
    const to = { other_user_id: message.recipient_id!, other_profile_secure_id: '' }
    takeUp({ to, message, again: () => holdingCopies(() => upload(note)) })
  }
}
