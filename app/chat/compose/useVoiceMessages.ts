/*
 * Ties the recorder of one chat to its upload: startVoice begins a recording, and sendVoice,
 * called by a tap or by the recorder at its time limit, stops it, names the file and hands it to
 * chat.upload. Notes below SHORTEST are dropped with a toast. The recorder can take the next note
 * while earlier ones are still uploading.
 */
import { computed, ref } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { silenceNotes } from '../message/one-voice.ts'
import type { ChatSending } from '../sending/useSending.ts'
import { isInCall, SHORTEST, useVoiceRecorder } from './useVoiceRecorder.ts'

interface Options {
  otherUserId: string
  sending: Pick<ChatSending, 'upload'>
  scrollToBottom: () => unknown
}

/** Voice notes of one open chat, from the microphone to the other person. */
export function useVoiceMessages({ otherUserId, sending: chat, scrollToBottom }: Options) {
  const toast = useToast()
  const haptics = useHaptics()
  const voiceRecorder = useVoiceRecorder(otherUserId)
  // A count, not a flag: with two notes on their way, the first to arrive must not end the sign
  // for the second.
  const sending = ref(0)

  async function startVoice() {
    if (isInCall()) return toast.show('You can record once the call is over', 'info')
    void haptics.impact('medium')
    silenceNotes()
    await voiceRecorder.startRecording(() => {
      toast.show('Maximum recording duration reached', 'info')
      void sendVoice()
    })
    if (voiceRecorder.error.value) toast.show('Could not record voice message. Please try again.', 'error')
  }

  async function sendVoice() {
    // The second tap of a double one.
    if (!voiceRecorder.isRecording.value) return
    // The recorder clears isRecording before it waits for the sound, so a second call meanwhile
    // returns above.
    const recorded = await voiceRecorder.stopRecording()
    if (!recorded || recorded.duration < SHORTEST) return toast.show('Recording too short', 'info')

    const { blob, duration } = recorded
    const seconds = Math.round(duration)
    const [name, type] = blob.type.includes('mp4') ? ['voice.m4a', 'audio/mp4'] : ['voice.webm', blob.type]
    // Raised before the upload starts and lowered once it has settled.
    sending.value++
    // Awaited only further down, so that the chat scrolls while the upload is running.
    const isSent = chat.upload({
      file: new File([blob], name, { type }),
      kind: 'voice',
      content: `Voice: ${seconds}`,
      fields: { message_type: 'voice_message', duration_seconds: String(seconds) },
      failure: 'Could not send voice message. Please try again.',
    })
    scrollToBottom()
    if (await isSent) void haptics.notification('success')
    sending.value--
  }

  return {
    voiceRecorder,
    sendingVoice: computed(() => sending.value > 0),
    startVoice,
    sendVoice,
    cancelVoice: voiceRecorder.cancelRecording,
  }
}
