import { computed, readonly, ref } from 'vue'
import type { Connection } from '#core/globals/realtime.ts'
import { useNetwork } from '../native/network.ts'

const LOOK_EVERY_MS = 2000

const socketConnected = ref(true)
let watching = false

function follow(connection?: (Connection & { __luConnectionStateBound?: true }) | null) {
  if (!connection) return
  socketConnected.value = connection.connected
  if (connection.__luConnectionStateBound) return
  connection.__luConnectionStateBound = true
  connection.on('connect', () => {
    socketConnected.value = true
  })
  connection.on('disconnect', () => {
    socketConnected.value = false
  })
}

/** The connection may be made long after the app's start: with the first sign-in. */
function watchConnection() {
  if (watching) return
  watching = true
  const look = () => follow(window.GlobalSocketManager?.socket)
  look()
  void window.GlobalSocketManager?.readyPromise?.then(follow, () => {})
  setInterval(look, LOOK_EVERY_MS)
}

/** Phone network and realtime connection in one, worded for a banner. */
export function useConnectionState() {
  watchConnection()
  const { isOnline, connectionType: networkType } = useNetwork()
  const isOffline = computed(() => !isOnline.value)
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
