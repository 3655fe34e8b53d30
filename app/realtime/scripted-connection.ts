import type { Connection, GlobalSocketManagerModule, HeardEvents, Listener } from '#core/globals/realtime.ts'

/** A connection without a backend, for tests: `arrive` plays what the backend or the client library tells. */
export function scriptedConnection() {
  const heard: [event: keyof HeardEvents, handler: Listener<never>][] = []
  const connection: Connection = {
    connected: false,
    on: (event, handler) => heard.push([event, handler]),
    off(event, handler) {
      const index = heard.findIndex(([name, one]) => name === event && one === handler)
      if (index >= 0) heard.splice(index, 1)
    },
    emit: () => {},
    connect: () => {},
    disconnect: () => {},
  }
  /** Payloads may lack what nobody reads, or be broken. */
  function arrive(event: keyof HeardEvents, payload?: unknown) {
    for (const [name, handler] of [...heard]) if (name === event) handler(payload as never)
  }
  return { connection, arrive, heard }
}

/** The shared module, which has no connection until somebody signs in. */
export function scriptedManager(connection: Connection) {
  const manager = {
    socket: null as Connection | null,
    readyPromise: new Promise<Connection | null>(() => {}),
    initialize: async () => {
      manager.socket = connection
      return connection
    },
  }
  return manager as typeof manager & GlobalSocketManagerModule
}
