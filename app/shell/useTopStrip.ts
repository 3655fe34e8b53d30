import { computed } from 'vue'
import { useNetwork } from '../native/network.ts'
import { useReconnecting } from './useReconnecting.ts'
import { useStealth } from './useStealth.ts'

/** What a strip at the top of the screen tells about the whole app. */
export function useTopStrip() {
  const { online } = useNetwork()
  const { reconnecting } = useReconnecting()
  const { stealth } = useStealth()
  const offline = computed(() => !online.value)
  return {
    offline,
    reconnecting,
    stealth,
    hasStrip: computed(() => offline.value || reconnecting.value || stealth.value),
  }
}
