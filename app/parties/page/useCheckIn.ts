import { ref } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { useGeolocation } from '../../native/geolocation.ts'
import { useHaptics } from '../../native/haptics.ts'
import { checkIn } from './api.ts'
import { useSay } from './say.ts'
import type { PartyOnPage } from './useParty.ts'

const FAILED = 'Check-in failed'

/** Tells the host that a guest has come, by where their phone is. */
export function useCheckIn({ id, party, load, attempt }: PartyOnPage) {
  const { getCurrentPosition, error: reason } = useGeolocation()
  const { tap, notification } = useHaptics()
  const { say, sayFailed } = useSay()
  const isCheckingIn = ref(false)

  async function locateAndSend() {
    const position = await getCurrentPosition()
    if (!position) {
      const why = reason.value || 'Could not get your location'
      return say(/denied/i.test(why) ? 'Location access denied' : why, 'error')
    }
    const reply = await attempt(
      () => checkIn(id, position.lat, position.lng),
      now => now.user_checked_in,
    )
    if (reply && !reply.success) return say(shortText(reply.detail, FAILED), 'error')
    void notification('success')
    say(`Checked in! ${reply?.checkin_count ?? party.value?.checkin_count} guests checked in`, 'success')
    await load()
  }
  async function press() {
    if (isCheckingIn.value) return
    isCheckingIn.value = true
    void tap()
    await locateAndSend().catch(error => sayFailed(error, FAILED, (_, line) => line))
    isCheckingIn.value = false
  }
  return { isCheckingIn, checkIn: press }
}
