import { makeDecisions } from '#core/page/decisions.ts'
import { makeLooks } from '#core/page/looks.ts'
import { userIdOf } from '#core/session/claims.ts'
import { whenConnected } from '../realtime/when-connected.ts'
import { storedToken } from '../session/tokens.ts'
import { markRead, sendInteraction } from './api.ts'

const whoIsHere = () => userIdOf(storedToken())
const { decide, unsent, sendDecisions } = makeDecisions({ whoIsHere, send: sendInteraction })
const { look, wasLookedAt, isSpent, tellLooks } = makeLooks({ whoIsHere, tell: id => markRead([id]) })

window.Outbox = { decide, unsent, look, wasLookedAt, isSpent }

function sendAll() {
  sendDecisions()
  tellLooks()
}
sendAll()
window.addEventListener('lu:network-online', sendAll)
// The service is back, or the session only just restored.
whenConnected(connection => connection.on('connect', sendAll))
