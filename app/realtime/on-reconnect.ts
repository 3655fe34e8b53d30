import { onScopeDispose } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { listen } from '#core/realtime/listen.ts'
import { useNetwork } from '../native/network.ts'
import { useSocket } from './useSocket.ts'

/**
 * Calls back whenever the connection stands again after it was missing: nobody heard what was told meanwhile.
 * Returns what ends that.
 */
export function onReconnect(catchUp: () => unknown): () => void {
  // Whoever begins without a network has missed the loss itself.
  let wasMissing = !useNetwork().online.value
  const miss = () => {
    wasMissing = true
  }
  const stopListening = listen(useSocket(), {
    disconnect: miss,
    connect_error: miss,
    connect() {
      if (wasMissing) catchUp()
      wasMissing = false
    },
  })
  // Whoever signs in next has everything read anew anyway.
  const stopForgetting = atSessionEnd(() => {
    wasMissing = false
  })
  return () => {
    stopListening()
    stopForgetting()
  }
}

/** The same, as long as the calling component is there. */
export const useReconnect = (catchUp: () => unknown) => onScopeDispose(onReconnect(catchUp))
