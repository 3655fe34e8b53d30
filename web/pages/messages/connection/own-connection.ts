/*
 * Opens a connection of the page's own, which initializeMessaging does only where no shared one
 * exists. Each connect starts the heartbeat and reports the person as online, each disconnect
 * stops the beat, and the returned `end` closes up when the page is left.
 */
import type { Connection } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'
import { useToast } from '#ui/useToast.ts'
import { sendOnline } from '#web/realtime/api.ts'
import { openOwnConnection } from '#web/realtime/own-connection.ts'
import { storedToken } from '#web/session/tokens.ts'
import { reload } from './after-connect.ts'

const HEARTBEAT = 30_000
const ATTEMPTS = 5

/** Does what the window's connection would do, too: tells that the person is there, and brings calls. */
export function openConnection() {
  const own = openOwnConnection(ATTEMPTS)
  // The caller then goes without a connection.
  if (!own) return
  const { connection } = own

  let heartbeat: ReturnType<typeof setInterval> | undefined
  let hasConnected = false
  const beat = () => {
    if (connection.connected) connection.emit('heartbeat', { timestamp: Date.now() })
  }
  listen(connection, {
    connect() {
      // Connect comes again after every reconnection; without this, two heartbeats could run side
      // by side.
      clearInterval(heartbeat)
      heartbeat = setInterval(beat, HEARTBEAT)
      const token = storedToken()
      if (token) sendOnline(token).catch(() => {})
      // Only a reconnection reloads, since something may have happened during the gap.
      if (hasConnected) void reload()
      hasConnected = true
    },
    disconnect: () => clearInterval(heartbeat),
  })
  connection.io.on('reconnect_failed', () =>
    useToast().show('Connection lost. Please refresh the page.', 'error'),
  )
  bringCalls(connection)

  return {
    connection,
    end() {
      clearInterval(heartbeat)
      // A call that goes on in its bubble needs it.
      own.end(!callManager()?.isInActiveMinimizedCall?.())
    },
  }
}

/**
 * Looked up at each use, because bringCalls may set these globals later.
 */
const callManager = () => window.globalCallManager ?? window.callManager

function bringCalls(connection: Connection) {
  if (!window.CallManager) return
  const known = window.globalCallManager ?? window.GlobalSocketManager?.callManager
  // A manager that already exists is kept under both names instead of being replaced by a second
  // one.
  if (known) {
    window.globalCallManager = known
    window.callManager = known
    return
  }
  window.callManager = new window.CallManager()
  window.callManager.initialize(connection)
}
