import { computed, readonly, ref } from 'vue'
import { useNetwork } from '../native/network.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { useAuth } from '../session/useAuth.ts'

/** Milliseconds that the connection may take to come back without a word. */
const PATIENCE = 3500

const isLate = ref(false)
let waiting: ReturnType<typeof setTimeout> | undefined

function begin() {
  // During a sign-in the backend ends the connection of the session before.
  if (isLate.value || waiting || window.ApiUtils?.isAuthHandoffInFlight()) return
  waiting = setTimeout(() => {
    isLate.value = true
  }, PATIENCE)
}
function end() {
  clearTimeout(waiting)
  waiting = undefined
  isLate.value = false
}

const { on } = useSocket()
on('connect_error', begin)
on('connect', end)
for (const change of ['lu:login-success', 'lu:logout'] as const) window.addEventListener(change, end)

const { online } = useNetwork()
const { isAuthenticated } = useAuth()
const reconnecting = computed(() => isLate.value && online.value && isAuthenticated.value)

/** Whether the live connection is missed for so long that the person should know. */
export const useReconnecting = () => ({ reconnecting: readonly(reconnecting) })
