import type { Connection } from '../globals/realtime.ts'
import { listen } from '../realtime/listen.ts'
import type { LiveGiftError, LiveGiftRequest, LiveGiftSent } from '../records/live.ts'
import { isSameSession } from './same-session.ts'

/** Milliseconds for an answer, as for any request. */
const PATIENCE = 10_000

/** Milliseconds for which the answer to an earlier gift may still come. One that names no gift says nothing meanwhile. */
const OWED = 60_000
const lostAt = new WeakMap<object, number>()

/** As a request fails that got no answer: it may have done its work. */
const lost = { isTimeout: true }

const noConnection = { isOffline: true, message: 'Gifts need a live connection.' }

const refusal = ({ reason, message }: LiveGiftError) => ({
  status: 400,
  detail: reason === 'insufficient_balance' ? 'Insufficient balance' : message,
  message,
})

/**
 * Sends a gift into a room. Rejects as a request would: with the server's refusal, or with a time-out where nobody can
 * tell whether it was paid.
 */
export function sendGift(
  connection: Pick<Connection, 'connected' | 'on' | 'off' | 'emit'> | null | undefined,
  gift: LiveGiftRequest,
): Promise<LiveGiftSent> {
  // What waits for a connection would be paid when nobody expects it any more.
  if (!connection?.connected) return Promise.reject(noConnection)
  return new Promise((resolve, reject) => {
    const isMine = (answer: LiveGiftSent | LiveGiftError | undefined) =>
      answer?.client_id
        ? answer.client_id === gift.client_id
        : performance.now() - (lostAt.get(connection) ?? -OWED) >= OWED &&
          (answer?.session_id === undefined || isSameSession(answer.session_id, gift.session_id))
    function end(then: () => void) {
      clearTimeout(timer)
      stopListening()
      then()
    }
    const stopListening = listen(connection, {
      'live:gift_sent_ack': answer => isMine(answer) && end(() => resolve(answer)),
      'live:gift_error': answer => isMine(answer) && end(() => reject(refusal(answer ?? {}))),
      disconnect: () => end(() => reject(lost)),
    })
    const timer = setTimeout(() => {
      lostAt.set(connection, performance.now())
      end(() => reject(lost))
    }, PATIENCE)
    connection.emit('live:send_gift', gift)
  })
}
