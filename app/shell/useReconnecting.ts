import { computed, readonly, ref, watch } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import { listen } from '#core/realtime/listen.ts'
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

listen(useSocket(), { connect_error: begin, connect: end })
window.addEventListener('lu:login-success', end)
atSessionEnd(end)

const { online } = useNetwork()
const { isAuthenticated } = useAuth()
// While there was no network, it couldn't come back.
watch(online, isOnline => {
  if (!isOnline || !isLate.value) return
  end()
  begin()
})
const reconnecting = computed(() => isLate.value && online.value && isAuthenticated.value)

/** Whether the live connection is missed for so long that the person should know. */
export const useReconnecting = () => ({ reconnecting: readonly(reconnecting) })
