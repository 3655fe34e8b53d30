/*
 * Passes on the core module and, once imported, connects `partyEvents` to the socket.
 */
import { partyEvents } from '#core/parties/own-parties.ts'
import { listen } from '#core/realtime/listen.ts'
import { useSocket } from '../realtime/useSocket.ts'

export * from '#core/parties/own-parties.ts'

listen(useSocket(), partyEvents)
