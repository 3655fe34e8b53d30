import { watch } from 'vue'
import { hasOngoingCall } from '../../calls/state.ts'

let speaking: HTMLAudioElement | undefined

/** Nobody listens to two voice notes at once: the one before pauses. */
export function silenceOthers(player: HTMLAudioElement) {
  if (speaking !== player) speaking?.pause()
  speaking = player
}

/** For a microphone that goes on: it would hear what somebody else has said. */
export const silenceNotes = () => speaking?.pause()
watch(hasOngoingCall, isOn => isOn && silenceNotes(), { flush: 'sync' })
