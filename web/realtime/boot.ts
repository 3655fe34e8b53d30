import { storedToken } from '#web/session/tokens.ts'
import { isInFrame } from './frame.ts'
import { injectScript } from './inject-script.ts'

const pause = (ms: number) => new Promise(done => setTimeout(done, ms))
const STEP = 100
const SESSION_WAIT = 2000
const LIBRARY_WAIT = 3000

/** Connects at the start of a page, when somebody is signed in. */
export async function initGlobalSocket() {
  const manager = window.GlobalSocketManager!
  if (isInFrame()) return void manager.initialize()
  for (let waited = 0; !window.AuthUtils && waited < SESSION_WAIT; waited += STEP) await pause(STEP)
  // The stored token counts, not whether the session is believed valid: the app finds that out only later.
  if (storedToken() && (await ensureSocketIoLoaded())) await manager.initialize()
}

/** Sees to it that the client library is there; false when it can't be had. */
async function ensureSocketIoLoaded(): Promise<boolean> {
  const ID = 'lu-socket-io-cdn'
  if (window.io) return true
  if (document.querySelector(`#${ID}, script[src*="socket.io"]`)) {
    for (let waited = 0; !window.io && waited < LIBRARY_WAIT; waited += STEP) await pause(STEP)
    return !!window.io
  }
  try {
    await injectScript(window.SOCKET_IO_URL || '/js/shared/vendor/socket.io.js', ID, {
      crossOrigin: 'anonymous',
      integrity: window.SOCKET_IO_INTEGRITY ?? '',
    })
    return true
  } catch {
    console.error('[GlobalSocket] Incoming calls are unavailable on this page')
    return false
  }
}
