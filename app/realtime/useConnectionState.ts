/*
 * Merges the phone's network state and the realtime connection into flags and banner words. All
 * callers share one module-level ref, which the first call sets up and socket events then keep
 * current.
 */
import { computed, readonly, ref } from 'vue'
import { listen } from '#core/realtime/listen.ts'
import { useNetwork } from '../native/network.ts'
import { useSocket } from './useSocket.ts'

/** Nobody misses a connection that was never made. */
const socketConnected = ref(true)
/**
 * The listeners are never taken off again, so one set has to serve every caller.
 */
let watching = false

function watchConnection() {
  if (watching) return
  watching = true
  const socket = useSocket()
  // A connection that already stands sends no new `connect`, so its present state is read first.
  socketConnected.value = socket.getSocket()?.socket?.connected ?? true
  const miss = () => {
    socketConnected.value = false
  }
  listen(socket, {
    connect() {
      socketConnected.value = true
    },
    connect_error: miss,
    disconnect: miss,
  })
}

/** Phone network and realtime connection in one, worded for a banner. */
export function useConnectionState() {
  watchConnection()
  const { isOnline, connectionType: networkType } = useNetwork()
  const isOffline = computed(() => !isOnline.value)
  // Being offline takes precedence, so this and `isOffline` are never both true.
  const isSocketDisconnected = computed(() => isOnline.value && !socketConnected.value)
  const words = computed(() => {
    if (isOffline.value) return ['Offline', 'Actions will resume when your connection returns.'] as const
    if (isSocketDisconnected.value) return ['Reconnecting', 'Live updates are catching up.'] as const
    return ['Connected', ''] as const
  })
  return {
    isConnected: computed(() => isOnline.value && socketConnected.value),
    isOffline,
    isSocketDisconnected,
    label: computed(() => words.value[0]),
    detail: computed(() => words.value[1]),
    socketConnected: readonly(socketConnected),
    networkType,
  }
}
