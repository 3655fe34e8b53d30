import type { Connection, Listeners } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'

/**
 * Runs once the window has its connection, however late somebody signs in. The returned function ends the wait, and
 * nothing else.
 */
export function whenConnected(run: (connection: Connection) => unknown): () => void {
  const made = window.GlobalSocketManager?.socket
  if (made) {
    run(made)
    return () => {}
  }
  const hear = ({ detail }: CustomEvent<Connection>) => void run(detail)
  window.addEventListener('lu:connection-made', hear, { once: true })
  return () => window.removeEventListener('lu:connection-made', hear)
}

/** Listens from then on; returns what ends that. */
export function listenWhenConnected(listeners: Listeners): () => void {
  let stop: (() => void) | undefined
  const endWait = whenConnected(connection => {
    stop = listen(connection, listeners)
  })
  return () => {
    endWait()
    stop?.()
  }
}
