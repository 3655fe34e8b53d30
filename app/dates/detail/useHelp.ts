/*
 * Lets a date's screen call for help and follows how that call goes. The first press builds one
 * call out of the date as it stands then, and the call's changes set the state and raise the
 * toasts. Later presses and the window's return to the network go to that same call, which ends
 * with the scope that owns it.
 */
import { computed, onScopeDispose, ref } from 'vue'
import { callForHelp, HELP_FAILED, HELP_PATIENCE, HELP_SENT, type HelpState } from '#core/dates/help.ts'
import { offersHelp } from '#core/dates/safety.ts'
import type { ScheduledDate } from '#core/records/dates.ts'
import { useClock } from '#ui/useClock.ts'
import { useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useGeolocation } from '../../native/geolocation.ts'
import { useHaptics } from '../../native/haptics.ts'
import { sendHelpCall } from '../api.ts'

/** A call for help from a date. It lasts as long as the screen, whatever becomes of the date meanwhile. */
export function useHelp(date: () => ScheduledDate | undefined) {
  const state = ref<HelpState>('idle')
  const now = useClock()
  let call: ReturnType<typeof callForHelp> | undefined
  onScopeDispose(() => call?.end())
  useWindowEvent('online', () => call?.retry())

  function press() {
    const from = date()
    if (!from || state.value === 'sent') return
    void useHaptics().notification('warning')
    // Built once and kept: on a second press the place and the id are still those of the first
    // one, even if date() gives another date by then.
    call ??= callForHelp({
      place: from.location ?? null,
      locate: () => useGeolocation().getCurrentPosition({ timeout: 5000 }),
      send: request => sendHelpCall(from.scheduled_date_id, request, HELP_PATIENCE),
      onChange(next) {
        state.value = next
        if (next === 'sent') useToast().showOnce(HELP_SENT, 'success')
        if (next === 'failed') useToast().showOnce(HELP_FAILED, 'error')
      },
    })
    call.press()
  }

  const isOffered = computed(() => {
    const shown = date()
    // Once the state has left 'idle', the offer stays, though the date may be gone or its time
    // over.
    return state.value !== 'idle' || (!!shown && offersHelp(shown, now.value))
  })
  return { state, isOffered, press }
}
