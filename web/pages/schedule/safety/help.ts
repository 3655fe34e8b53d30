import { onScopeDispose, shallowReactive } from 'vue'
import { callForHelp, HELP_FAILED, HELP_SENT, type HelpState } from '#core/dates/help.ts'
import { offersHelp } from '#core/dates/safety.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { type DateId, sendHelpCall } from '../api.ts'
import type { DateItem } from '../lists/item.ts'

/** Of the dates from which somebody has called. A call goes on when its dialog is closed, for nobody to see. */
const calls = new Map<DateId, ReturnType<typeof callForHelp>>()
const states = shallowReactive(new Map<DateId, HelpState>())

export const helpOf = ({ id }: DateItem): HelpState => states.get(id) ?? 'idle'

/** From any date that is to come, and from one that has begun: it may go wrong then. */
export const isHelpOffered = (item: DateItem, now: number) =>
  helpOf(item) !== 'idle' ||
  (item.status === 'Scheduled' && item.context === 'SCHEDULED') ||
  offersHelp(item._raw, now)

/** Opened again after a call that went through, a date takes another one. */
export function resetHelp(item: DateItem | undefined) {
  if (item && helpOf(item) === 'sent') forget(item.id)
}
function forget(id: DateId) {
  calls.get(id)?.end()
  calls.delete(id)
  states.delete(id)
}

/** May never answer: the question for the permission has no time limit. */
const locate = () =>
  new Promise<{ lat: number; lng: number }>((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude }),
      reject,
      { timeout: 5000, maximumAge: 0 },
    )
  })

export function sendDiscreetHelp({ id, _raw }: DateItem) {
  const call =
    calls.get(id) ??
    callForHelp({
      place: _raw.location ?? null,
      locate,
      send: request => sendHelpCall(id, request),
      onChange(next) {
        states.set(id, next)
        if (next === 'sent') useToast().showOnce(HELP_SENT, 'success')
        if (next === 'failed') useToast().showOnce(HELP_FAILED, 'error')
      },
    })
  calls.set(id, call)
  call.press()
}

/** Calls last as long as the page. */
export function useHelp() {
  useWindowEvent('online', () => {
    for (const call of calls.values()) call.retry()
  })
  onScopeDispose(() => {
    for (const id of [...calls.keys()]) forget(id)
  })
}
