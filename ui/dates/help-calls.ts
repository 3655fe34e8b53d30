import { shallowReactive } from 'vue'
import { sendHelpCall } from '#core/dates/api.ts'
import {
  callForHelp,
  HELP_FAILED,
  HELP_PATIENCE,
  HELP_REFUSED,
  HELP_SENT,
  type HelpState,
  type Position,
} from '#core/dates/help.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { ScheduledDate } from '#core/records/dates.ts'
import { useToast } from '../useToast.ts'

// A call for help belongs to no screen: it goes on wherever the person is, until it is through, refused for good, or the
// session ends.

type Id = ScheduledDate['scheduled_date_id']
const calls = new Map<Id, ReturnType<typeof callForHelp>>()
const states = shallowReactive(new Map<Id, HelpState>())

function forget(id: Id) {
  calls.get(id)?.end()
  calls.delete(id)
  states.delete(id)
}
atSessionEnd(() => [...calls.keys()].forEach(forget))
window.addEventListener('online', () => {
  for (const call of calls.values()) call.retry()
})

export const helpOf = (id: Id): HelpState => states.get(id) ?? 'idle'
/** For a date that is opened: after a call that went through, it takes another one. */
export const renewHelp = (id: Id) => helpOf(id) === 'sent' && forget(id)

const words = { sent: HELP_SENT, failed: HELP_FAILED, refused: HELP_REFUSED }

export function pressForHelp(
  { scheduled_date_id: id, location }: ScheduledDate,
  /** May fail, and may never answer. */
  locate: () => Promise<Position | null | undefined>,
) {
  const call =
    calls.get(id) ??
    callForHelp({
      place: location ?? null,
      locate,
      send: request => sendHelpCall(id, request, HELP_PATIENCE),
      onChange(next) {
        states.set(id, next)
        if (next in words)
          useToast().showOnce(words[next as keyof typeof words], next === 'sent' ? 'success' : 'error')
      },
    })
  calls.set(id, call)
  call.press()
}
