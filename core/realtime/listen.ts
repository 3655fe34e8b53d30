import type { Connection, Listener, Listeners } from '../globals/realtime.ts'

/** Listens to several events at once; returns what ends that. */
export function listen(connection: Pick<Connection, 'on' | 'off'>, listeners: Listeners): () => void {
  // A table forgets which listener belongs to which event.
  const entries = Object.entries(listeners) as [keyof Listeners, Listener<keyof Listeners>][]
  for (const [event, listener] of entries) connection.on(event, listener)
  return () => {
    for (const [event, listener] of entries) connection.off(event, listener)
  }
}
