import type { CallEnd } from '#core/records/calls.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { cleanup, ending, hangUp } from './end.ts'
import { forgetFarewell } from './farewell.ts'
import { forgetWaiting } from './line.ts'
import { forgetAction } from './pending-action.ts'
import { forgetUnnamed } from './place.ts'
import { forgetClosed } from './ringing.ts'
import callsEnd from './session-end.ts'
import { call } from './state.ts'

/** Arrives even when the page is gone, or the connection. */
function sendBeacon(end: CallEnd, token: string | null) {
  if (!token) return
  const body = new Blob([JSON.stringify({ ...end, token })], { type: 'application/json' })
  navigator.sendBeacon(`${window.AppConfig?.API_BASE_URL || location.origin}/api/calls/end-beacon`, body)
}

/** Whoever leaves in a call must not leave the other side waiting. */
export function whenLeaving() {
  addEventListener('pagehide', () => {
    const end = ending()
    if (end) sendBeacon(end, localStorage.getItem(sessionKeys.accessToken))
    hangUp(false)
  })
  callsEnd.leave = accessToken => {
    const end = ending()
    // After a sleep, the connection can be dead without knowing it yet.
    if (end) sendBeacon(end, accessToken)
    hangUp(false)
  }
  callsEnd.forget = () => {
    cleanup(false)
    call.giftRequired = null
    for (const forget of [forgetAction, forgetFarewell, forgetWaiting, forgetUnnamed, forgetClosed]) forget()
  }
}
