import { shortText } from '#core/errors/short-text.ts'
import type { Party } from '#core/records/parties.ts'
import { attempt, once } from '../party/attempt.ts'
import { changeParty } from '../party/records.ts'
import { checkIn } from './api.ts'

/** Milliseconds. */
const PATIENCE = 10_000
const STILL_GOOD = 60_000

const REFUSED = 'Check-in failed'

const whereAmI = () =>
  new Promise<GeolocationCoordinates>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(({ coords }) => resolve(coords), reject, {
      enableHighAccuracy: true,
      timeout: PATIENCE,
      maximumAge: STILL_GOOD,
    }),
  )

/** The browser refused to tell the place, or had none, or the service said no. */
function whyNot(error: unknown): string {
  const { code, status } = Object(error) as { code?: number; status?: number }
  if (code === 1) return 'Location access denied'
  return status ? REFUSED : 'Could not check in'
}

const say = (text: string, type: 'success' | 'error') => window.ToastUtils?.show(text, type)

/** Tells the host that a guest has come, by where they are. */
export async function doCheckin({ party_id: id }: Pick<Party, 'party_id'>) {
  if (!navigator.geolocation) return say('Geolocation not supported in this browser', 'error')
  async function locateAndSend() {
    const here = await whereAmI()
    const reply = await attempt(
      id,
      () => checkIn(id, here),
      party => party.user_checked_in && { success: true, checkin_count: party.checkin_count ?? 1 },
    )
    if (!reply?.success) return say(shortText(reply?.detail, REFUSED), 'error')
    const { checkin_count = 1 } = reply
    changeParty(id, { user_checked_in: true, checkin_count })
    say(`Checked in! ${checkin_count} guests checked in`, 'success')
  }
  await once('check-in', id, locateAndSend, whyNot)
}
