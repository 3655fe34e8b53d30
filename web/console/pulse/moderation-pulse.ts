/*
 * Brings live moderation alerts to a page and offers `init` and `destroy` on `window`. The page
 * hands in its own object, whose feed and connection mark are changed in place. One connection is
 * current at a time, and the handlers compare theirs with it before they touch the page.
 */
import type { ModerationPulseItem, PulsePage } from '#core/globals/console.ts'
import type { Connection } from '#core/globals/realtime.ts'
import type { ModerationAlert } from '#core/records/moderation.ts'
import { apiBase } from '#web/http/api-base.ts'
import { storedToken } from '#web/session/tokens.ts'

const MAX_FEED = 50

/**
 * What else an alert carries does not reach the page.
 */
const FIELDS = [
  'type',
  'report_id',
  'reporter_nickname',
  'reported_nickname',
  'report_type',
  'reported_user_id',
  'action',
  'reasoning',
  'model',
  'timestamp',
] as const

let connection: Connection | null = null

/** Asked before every attempt: a page stays open for longer than a token lasts. */
async function giveToken(answer: (auth: { token: string | null }) => void) {
  if (!window.AuthUtils?.isTokenValid(storedToken())) await window.ApiUtils?.refreshToken()
  answer({ token: storedToken() })
}

let lastId = 0
/** The time, moved on by a little where several come within one millisecond. */
function newId(): number {
  // Ids only ever grow, even if the clock is set back: after 1000.9, a draw of 1000.2 becomes
  // 1000.901.
  lastId = Math.max(Date.now() + Math.random(), lastId + 0.001)
  return lastId
}

function itemOf(alert: Partial<ModerationAlert>): ModerationPulseItem {
  // A missing time becomes an invalid date and shows as nothing; passing null on would show a time
  // in 1970.
  const at = new Date(alert.timestamp ?? Number.NaN)
  const known = FIELDS.filter(name => name in alert).map(name => [name, alert[name as keyof typeof alert]])
  return {
    ...Object.fromEntries(known),
    id: newId(),
    ts_display: Number.isNaN(at.getTime()) ? '' : at.toLocaleTimeString(),
  }
}

function init(page: PulsePage) {
  destroy()
  if (!window.io) {
    console.warn('[ModerationPulse] The feed is disabled: the realtime client is not loaded')
    return
  }
  const mine = window.io(apiBase('local'), { auth: giveToken, transports: ['websocket', 'polling'] })
  connection = mine
  /** Nothing reaches a page that has let go of the feed. */
  const whileOpen = (run: () => void) => () => void (connection === mine && run())
  const show = (connected: boolean) => {
    page.pulseConnected = connected
  }
  mine.on(
    'connect',
    whileOpen(() => show(true)),
  )
  mine.on(
    'disconnect',
    whileOpen(() => show(false)),
  )
  mine.on('moderation_alert', alert => {
    if (connection !== mine) return
    // `Object` turns an alert of null into an empty object, on which `in` does not throw.
    page.pulseFeed.unshift(itemOf(Object(alert)))
    page.pulseFeed.splice(MAX_FEED)
  })
}

function destroy() {
  const last = connection
  // Cleared before disconnecting, so an event fired by the disconnect itself no longer reaches the
  // page.
  connection = null
  last?.disconnect()
}

window.ModerationPulse = { init, destroy }
