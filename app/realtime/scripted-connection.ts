import type { Connection, GlobalSocketManagerModule } from '#core/globals/realtime.ts'

type Handler = Parameters<Connection['on']>[1]

/** A connection without a backend, for tests: `arrive` plays what the backend or the client library tells. */
export function scriptedConnection() {
  const heard: [event: string, handler: Handler][] = []
  const connection = {
    connected: false,
    on: (event: string, handler: Handler) => heard.push([event, handler]),
    off(event: string, handler: Handler) {
      const index = heard.findIndex(([name, one]) => name === event && one === handler)
      if (index >= 0) heard.splice(index, 1)
    },
    emit: () => {},
    connect: () => {},
    disconnect: () => {},
  }
  function arrive(event: string, payload?: unknown) {
    for (const [name, handler] of [...heard]) if (name === event) handler(payload)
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
