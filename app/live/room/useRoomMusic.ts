/*
 * Plays a room's music while it is switched on and no call is going on. `start` and `stop` change
 * only `isOn`, and one watcher turns that and the state of calls into sound.
 */
import { onScopeDispose, readonly, ref, watch } from 'vue'
import { hasOngoingCall } from '../../calls/state.ts'
import { useNativeAudio } from '../../calls/useNativeAudio.ts'
import { photoAddress } from '../../person/photo-address.ts'

/** The music behind a room. It ends with it, and is silent while somebody calls. */
export function useRoomMusic(address?: string | null) {
  const { playVibeMusic, stopVibeMusic } = useNativeAudio()
  const isOn = ref(false)
  const url = photoAddress(address)
  const isHeard = () => isOn.value && !hasOngoingCall()

  watch(isHeard, heard => void (heard && url ? playVibeMusic(url) : stopVibeMusic()), { flush: 'sync' })
  // The watcher has ended with the scope by now, so music that still plays has to be stopped here.
  onScopeDispose(() => isHeard() && stopVibeMusic())

  const start = () => {
    isOn.value = !!url
  }
  const stop = () => {
    isOn.value = false
  }
  return { isOn: readonly(isOn), exists: !!url, start, stop, toggle: () => (isOn.value ? stop() : start()) }
}
