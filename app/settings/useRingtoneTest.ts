/*
 * Rings the phone as an incoming call would, for a short test. `test` starts the playback and
 * plans `end`, which also runs when the owning scope goes, so leaving early stops the ringing.
 * Both work on `isTesting`, which admits one test at a time.
 */
import { onScopeDispose, ref } from 'vue'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { useCall } from '../calls/useCall.ts'
import { useNativeAudio } from '../calls/useNativeAudio.ts'
import { useHaptics } from '../native/haptics.ts'
import { useSound } from './useSound.ts'

/** Milliseconds that a test rings. */
const RING = 2200

/** Lets somebody hear how a call rings. */
export function useRingtoneTest() {
  const isTesting = ref(false)
  const later = useLater()
  const { playIncoming, stopAll } = useNativeAudio()
  const { callSoundsMuted, hapticOnly } = useSound()

  function end() {
    // A call that comes meanwhile rings on.
    if (isTesting.value && !useCall().incomingCallData.value) void stopAll()
    isTesting.value = false
  }
  onScopeDispose(end)

  async function test() {
    if (isTesting.value) return
    if (callSoundsMuted.value && !hapticOnly.value)
      return useToast().show('Enable Call Sounds to test the ringtone', 'info')
    // Set before the await, so that a second press while the playback is still starting returns at
    // the top.
    isTesting.value = true
    void useHaptics().impact('medium')
    try {
      await playIncoming()
      later(end, RING)
    } catch {
      isTesting.value = false
      useToast().show('Failed to play test ringtone', 'error')
    }
  }

  return { isTesting, test }
}
