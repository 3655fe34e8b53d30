import { atSessionEnd } from '../page/session-end.ts'
import type { ScheduledDate } from '../records/dates.ts'
import { dateKeys } from '../storage/dates.ts'
import { sendHelpCall } from './api.ts'
import {
  callForHelp,
  HELP_FAILED,
  HELP_PATIENCE,
  HELP_REFUSED,
  HELP_SENT,
  type HelpState,
  type Position,
} from './help.ts'

// A call for help belongs to no screen: it goes on wherever the person is, after a reload, too, until it is through,
// refused for good, or the session ends.

type Id = ScheduledDate['scheduled_date_id']
type From = Pick<ScheduledDate, 'scheduled_date_id' | 'location'>
/** May fail, and may never answer. */
type Locate = () => Promise<Position | null | undefined>

/** Milliseconds after which nobody expects help any more. */
const KEPT = 24 * 3_600_000

/** All scripts of the window share them. */
const shared = () => (window.__luHelp ??= { calls: new Map(), states: new Map() })
const tellChange = () => window.dispatchEvent(new Event('lu:help-changed'))

function forget(id: Id) {
  const { calls, states } = shared()
  calls.get(id)?.end()
  calls.delete(id)
  states.delete(id)
  tellChange()
}
atSessionEnd(() => [...shared().calls.keys()].forEach(forget))
window.addEventListener('online', () => {
  for (const call of shared().calls.values()) call.retry()
})

export const helpStateOf = (id: Id): HelpState => shared().states.get(id) ?? 'idle'
/** For a date that is opened: after a call that went through, it takes another one. */
export const renewHelp = (id: Id) => helpStateOf(id) === 'sent' && forget(id)

const words = { sent: HELP_SENT, failed: HELP_FAILED, refused: HELP_REFUSED }
const isOver = (state: HelpState) => state === 'sent' || state === 'refused'

export function pressForHelp({ scheduled_date_id: id, location }: From, locate: Locate) {
  const { calls, states } = shared()
  const key = dateKeys.openHelp + id
  const call =
    calls.get(id) ??
    callForHelp({
      place: location ?? null,
      locate,
      send: request => sendHelpCall(id, request, HELP_PATIENCE),
      onChange(next) {
        states.set(id, next)
        tellChange()
        if (isOver(next)) localStorage.removeItem(key)
        if (next in words)
          window.ToastUtils?.showOnce?.(
            words[next as keyof typeof words],
            next === 'sent' ? 'success' : 'error',
          )
      },
    })
  calls.set(id, call)
  try {
    localStorage.setItem(key, JSON.stringify({ location, at: Date.now() }))
  } catch {
    // Without storage it lasts as long as the window.
  }
  call.press()
}

/** Goes on with what an earlier page, or an earlier run of the app, has left. */
export function resumeHelp(locate: Locate) {
  for (const key of Object.keys(localStorage)) {
    if (!key.startsWith(dateKeys.openHelp)) continue
    const id = Number(key.slice(dateKeys.openHelp.length))
    const { location, at } = JSON.parse(localStorage.getItem(key)!)
    if (Date.now() - at > KEPT) localStorage.removeItem(key)
    else if (!shared().calls.has(id)) pressForHelp({ scheduled_date_id: id, location }, locate)
  }
}
