/*
 * Passes on the core's match lists and, when loaded, connects matchEvents to the socket.
 */
import { matchEvents } from '#core/discovery/own-matches.ts'
import { listen } from '#core/realtime/listen.ts'
import { useSocket } from '../realtime/useSocket.ts'

export * from '#core/discovery/own-matches.ts'

listen(useSocket(), matchEvents)
