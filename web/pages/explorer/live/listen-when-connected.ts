import type { Listeners } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'
import { within } from '#core/time/within.ts'

/**
 * Listens as soon as the window has a connection, for which it looks again after so many milliseconds. A page whose
 * session was only just restored gets its connection late. Returns what ends it.
 */
export function listenWhenConnected(listeners: Listeners, patience: number): () => void {
  let stop: (() => void) | undefined
  let isOver = false
  const connection = () => window.GlobalSocketManager?.socket

  async function look() {
    while (!isOver && !connection() && window.GlobalSocketManager) {
      // Readiness may have settled without a connection: that is no reason to ask without a pause.
      const made = window.GlobalSocketManager.readyPromise.then(made => made ?? new Promise(() => {}))
      await within(patience, made)
    }
    const made = connection()
    if (made && !isOver) stop = listen(made, listeners)
  }
  void look()
  return () => {
    isOver = true
    stop?.()
  }
}
