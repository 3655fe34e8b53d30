import type { Outgoing } from '#core/chat/sending.ts'
import { useToast } from '#ui/useToast.ts'
import { send } from '../composer/deliver.ts'
import type { Partner } from '../composer/drafts.ts'
import { keptNotes, sending, written } from '../composer/outgoing.ts'
import { keepFile } from '../files/loaded.ts'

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
  const note: Outgoing = {
    ...written(
      to,
      { content: `Voice: ${seconds}`, message_type: 'voice_message', is_self_destruct: isOnce },
      'voice',
    ),
    // Whatever the recorder wrote: players look into the file.
    file: new File([bytes], 'voice.webm', { type: 'audio/webm' }),
    fields: {
      message_type: 'voice_message',
      duration_seconds: String(seconds),
      ...(isOnce && { is_self_destruct: 'true' }),
    },
  }
  keepFile(note.message, bytes)
  if (await send(note)) useToast().show('Voice message sent', 'success')
}

/** Notes that an earlier page has left. Whoever spoke them sees whether they have arrived, and sends them again if not. */
export async function restoreNotes() {
  const notes = await keptNotes()
  for (const { message, file } of notes) keepFile(message, file!)
  sending.restore(notes)
}
