/*
 * Binds decisions and looks to whoever the stored token names, publishes them as `window.Outbox`
 * and sends what still waits. Sending is tried at load, when the network returns and whenever the
 * realtime connection connects.
 */
import { markRead } from '#core/chat/api.ts'
import { makeLooks } from '#core/chat/own-looks.ts'
import { resumeHelp } from '#core/dates/own-help.ts'
import { sendInteraction } from '#core/person/api.ts'
import { makeDecisions } from '#core/person/own-decisions.ts'
import { userIdOf } from '#core/session/claims.ts'
import { locate } from '../dates/locate.ts'
import { whenConnected } from '../realtime/when-connected.ts'
import { storedToken } from '../session/tokens.ts'
import { sendLeftTexts } from './left-texts.ts'

const whoIsHere = () => userIdOf(storedToken())
const { decide, hold, unsent, sendDecisions } = makeDecisions({
  whoIsHere,
  send: sendInteraction,
  onLateMatch: (_, nickname) => window.ToastUtils?.show(`It's a match with ${nickname}!`, 'success'),
})
const { look, wasLookedAt, isSpent, tellLooks } = makeLooks({ whoIsHere, tell: id => markRead([id]) })

window.Outbox = { decide, hold, unsent, look, wasLookedAt, isSpent }

function sendAll() {
  // Guarded here, as resuming needs somebody signed in. `sendLeftTexts` checks for itself: a null
  // becomes 0 in `Number`, and it returns.
  if (whoIsHere() !== null) resumeHelp(locate)
  sendDecisions()
  tellLooks()
  void sendLeftTexts(whoIsHere)
}
sendAll()
window.addEventListener('lu:network-online', sendAll)
// The service is back, or the session only just restored.
whenConnected(connection => connection.on('connect', sendAll))
