import type { Connection } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'
import { apiBase } from '#web/http/api-base.ts'
import { storedToken } from '#web/session/tokens.ts'

/** Milliseconds between the service closing the connection for the second time in a row and the next attempt. */
const FIRST_PAUSE = 1000
const LONGEST_PAUSE = 60_000
/** Milliseconds after which the service lets the person stay. */
const SETTLED = 30_000

/** The client library's own part, which brings a lost connection back. */
interface Reconnecting {
  on(event: 'reconnect_failed', run: () => void): unknown
}

/**
 * For a page whose window has no connection in time. Nothing without the client library, which gives up after so many
 * vain `attempts`.
 */
export function openOwnConnection(attempts = Number.POSITIVE_INFINITY) {
  const connection = window.io?.(apiBase('keep'), {
    // Asked before every attempt, so that each one carries the newest token.
    auth: (answer: (auth: { token: string }) => void) => answer({ token: storedToken() ?? '' }),
    transports: ['websocket', 'polling'],
    reconnection: true,
    reconnectionDelay: 1000,
    reconnectionDelayMax: 5000,
    reconnectionAttempts: attempts,
  }) as (Connection & { io: Reconnecting }) | undefined
  if (!connection) return

  let retry: ReturnType<typeof setTimeout> | undefined
  let pause = 0
  let connectedAt = Number.POSITIVE_INFINITY
  listen(connection, {
    connect() {
      connectedAt = Date.now()
    },
    disconnect(reason) {
      if (reason !== 'io server disconnect') return
      if (Date.now() - connectedAt >= SETTLED) pause = 0
      // The library stays away then. A person whom the service refuses would otherwise knock without end.
      retry = setTimeout(() => connection.connect(), pause)
      pause = Math.min(pause * 2 || FIRST_PAUSE, LONGEST_PAUSE)
    },
  })
  return {
    connection,
    /** Without `closes`, somebody else goes on with it. */
    end(closes = true) {
      clearTimeout(retry)
      if (closes) connection.disconnect()
    },
  }
}
