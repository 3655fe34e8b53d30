import type { Connection } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'
import { useToast } from '#ui/useToast.ts'
import { apiBase } from '#web/http/api-base.ts'
import { sendOnline } from '#web/realtime/api.ts'
import { storedToken } from '#web/session/tokens.ts'
import { reload } from './after-connect.ts'

const HEARTBEAT = 30_000
const ATTEMPTS = 5
/** Milliseconds between the service closing the connection for the second time in a row and the next attempt. */
const FIRST_PAUSE = 1000
const LONGEST_PAUSE = 60_000

/** The client library's own part, which brings a lost connection back. */
interface Reconnecting {
  on(event: 'reconnect_failed', run: () => void): unknown
}

/**
 * For a page whose window has no connection in time. It does what the window's one would do, too: tells that the person
 * is there, and brings calls. Nothing without the client library.
 */
export function openConnection() {
  const connection = window.io?.(apiBase('keep'), {
    auth: (answer: (auth: { token: string }) => void) => answer({ token: storedToken() ?? '' }),
    transports: ['websocket', 'polling'],
    reconnection: true,
    reconnectionDelay: 1000,
    reconnectionDelayMax: 5000,
    reconnectionAttempts: ATTEMPTS,
  }) as (Connection & { io: Reconnecting }) | undefined
  if (!connection) return

  let heartbeat: ReturnType<typeof setInterval> | undefined
  let retry: ReturnType<typeof setTimeout> | undefined
  let pause = 0
  let hasConnected = false
  const beat = () => {
    // The service lets the person stay.
    pause = 0
    if (connection.connected) connection.emit('heartbeat', { timestamp: Date.now() })
  }
  listen(connection, {
    connect() {
      clearInterval(heartbeat)
      heartbeat = setInterval(beat, HEARTBEAT)
      const token = storedToken()
      if (token) sendOnline(token).catch(() => {})
      if (hasConnected) void reload()
      hasConnected = true
    },
    disconnect(reason) {
      clearInterval(heartbeat)
      if (reason !== 'io server disconnect') return
      // The library stays away then. A person whom the service refuses would otherwise knock without end.
      retry = setTimeout(() => connection.connect(), pause)
      pause = Math.min(pause * 2 || FIRST_PAUSE, LONGEST_PAUSE)
    },
  })
  connection.io.on('reconnect_failed', () =>
    useToast().show('Connection lost. Please refresh the page.', 'error'),
  )
  bringCalls(connection)

  return {
    connection: connection as Connection,
    end() {
      clearInterval(heartbeat)
      clearTimeout(retry)
      // A call that goes on in its bubble needs it.
      if (!callManager()?.isInActiveMinimizedCall?.()) connection.disconnect()
    },
  }
}

const callManager = () => window.globalCallManager ?? window.callManager

function bringCalls(connection: Connection) {
  if (!window.CallManager) return
  const known = window.globalCallManager ?? window.GlobalSocketManager?.callManager
  if (known) {
    window.globalCallManager = known
    window.callManager = known
    return
  }
  window.callManager = new window.CallManager()
  window.callManager.initialize(connection)
}
