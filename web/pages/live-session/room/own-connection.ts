import type { Connection } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'
import { apiBase } from '#web/http/api-base.ts'
import { storedToken } from '#web/session/tokens.ts'

const FIRST_DELAY = 1000
const LONGEST_DELAY = 5000

/** For a page whose window has no connection in time. Nothing without the client library. */
export function openConnection() {
  const connection = window.io?.(apiBase('keep'), {
    // Asked before every attempt, so that each one carries the newest token.
    auth: (answer: (auth: { token: string }) => void) => answer({ token: storedToken() ?? '' }),
    transports: ['websocket', 'polling'],
    reconnection: true,
    reconnectionDelay: FIRST_DELAY,
    reconnectionDelayMax: LONGEST_DELAY,
    reconnectionAttempts: Number.POSITIVE_INFINITY,
  })
  if (!connection) return
  let retry: ReturnType<typeof setTimeout> | undefined
  listen(connection, {
    disconnect(reason) {
      // The library stays away then, perhaps for a token that has run out.
      if (reason === 'io server disconnect') retry = setTimeout(() => connection.connect(), LONGEST_DELAY)
    },
  })
  return {
    connection: connection as Connection,
    end() {
      clearTimeout(retry)
      connection.disconnect()
    },
  }
}
