import type { Connection } from '#core/globals/realtime.ts'
import type { WebCallManager } from '#core/globals/web-calls.ts'
import { injectScript } from './inject-script.ts'

const scripts = [
  ['/js/shared/utils/call-manager.js', 'lu-call-manager-script'],
  ['/js/call-sounds.js', 'lu-call-sounds-script'],
] as const

/** Makes the page's call handler, so that calls ring on every page. Nothing when there is one, or none can be had. */
export async function makeCallHandler(connection: Connection): Promise<WebCallManager | undefined> {
  if (!window.CallManager) {
    if (!scripts.every(([src]) => __SHARED_SCRIPTS__.includes(src))) return
    try {
      await Promise.all(scripts.map(([src, id]) => loadAgain(src, id)))
    } catch (error) {
      console.error('[GlobalSocket] Incoming calls are unavailable on this page:', error)
      return
    }
  }
  if (!window.CallManager || window.globalCallManager) return
  const handler = new window.CallManager()
  handler.initialize(connection)
  window.globalCallManager = handler
  return handler
}

/** A script that failed leaves no element behind, so that the next connect tries it again. */
async function loadAgain(src: string, id: string) {
  try {
    await injectScript(src, id)
  } catch (error) {
    document.getElementById(id)?.remove()
    throw error
  }
}
