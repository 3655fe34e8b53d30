import type { Connection } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'
import { realtimeClient, realtimeModule } from '../boot/shared-modules.ts'
import { loadScript } from '../boot/shared-scripts.ts'
import { startCalls } from '../calls/start.ts'
import { bindSubjects } from './subjects.ts'
import { attachPending, connected } from './useSocket.ts'

/** Milliseconds between two looks for a connection, and until there won't be one. */
const LOOK_EVERY = 100
const LOOK_FOR = 30_000

let bound = false
function bind(connection?: Connection | null) {
  if (bound || !connection) return
  bound = true
  connected.value = connection.connected
  listen(connection, {
    connect() {
      connected.value = true
    },
    disconnect() {
      connected.value = false
    },
  })
  bindSubjects(connection)
  attachPending(connection)
  void startCalls(connection)
}

/** For a connection that was made after the looks below had ended. */
export const bindExisting = () => bind(window.GlobalSocketManager?.socket)

let started = false
/** Listens to the connection from its first moment on. May be called before the shared modules are loaded. */
export function startSocketBridge() {
  if (started) return
  started = true
  const look = setInterval(() => {
    bindExisting()
    if (bound) clearInterval(look)
  }, LOOK_EVERY)
  setTimeout(() => {
    clearInterval(look)
    void window.GlobalSocketManager?.readyPromise.then(bind, () => {})
  }, LOOK_FOR)
}

/** Makes the connection for whoever is signed in, or brings the one that exists back. */
export async function connect(): Promise<void> {
  try {
    if (!window.io) await loadScript(realtimeClient)
    // A visitor's may not have come, or have failed.
    if (!window.GlobalSocketManager) await loadScript(realtimeModule)
    bind(await window.GlobalSocketManager?.initialize())
  } catch (error) {
    console.error('[App] Socket init after login failed:', error)
  }
}
