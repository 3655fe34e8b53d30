/*
 * Checks a guest in by handing the phone's position to `checkIn`, then says how many have come.
 * `act` wraps the whole run, so a second tap does not start another while one is under way, and it
 * reports whatever is thrown.
 */
import { failureText } from '#core/errors/unclear.ts'
import { checkingIn } from '#ui/parties/under-way.ts'
import { useGeolocation } from '../../native/geolocation.ts'
import { useHaptics } from '../../native/haptics.ts'
import { checkIn } from '../own-parties.ts'
import { useSay } from './say.ts'
import type { PartyOnPage } from './useParty.ts'

/** Tells the host that a guest has come, by where their phone is. */
export function useCheckIn({ id }: PartyOnPage) {
  const { getCurrentPosition, error: reason } = useGeolocation()
  const { tap, notification } = useHaptics()
  const { say, act } = useSay()

  async function locateAndSend() {
    void tap()
    const position = await getCurrentPosition()
    if (!position) {
      const why = reason.value || 'Could not get your location'
      // Returns instead of throwing, so `act` doesn't add its own "Check-in failed" to this line.
      return say(/denied/i.test(why) ? 'Location access denied' : why, 'error')
    }
    const count = await checkIn(id, position.lat, position.lng)
    void notification('success')
    say(`Checked in! ${count} guests checked in`, 'success')
  }
  return () => act(checkingIn, id, locateAndSend, 'Check-in failed', failureText)
}
