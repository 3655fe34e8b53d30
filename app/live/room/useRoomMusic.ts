import { onScopeDispose, readonly, ref } from 'vue'
import { useNativeAudio } from '../../calls/useNativeAudio.ts'
import { photoAddress } from '../../person/photo-address.ts'

/** The music behind a room. It ends with it. */
export function useRoomMusic(address?: string | null) {
  const { playVibeMusic, stopVibeMusic } = useNativeAudio()
  const isOn = ref(false)
  const url = photoAddress(address)

  function start() {
    if (!url) return
    isOn.value = true
    void playVibeMusic(url)
  }
  function stop() {
    if (isOn.value) void stopVibeMusic()
    isOn.value = false
  }
  onScopeDispose(stop)

  return { isOn: readonly(isOn), exists: !!url, start, stop, toggle: () => (isOn.value ? stop() : start()) }
}
