/*
 * Checks a guest in by asking the browser for a position and sending it. A missing position ends
 * in its own toast, while a failed request is left to `act`.
 */
import { checkIn } from '#core/parties/own-parties.ts'
import type { Party } from '#core/records/parties.ts'
import { checkingIn } from '#ui/parties/under-way.ts'
import { act } from '../party/act.ts'

/** Milliseconds. */
const PATIENCE = 10_000
/**
 * A position the browser took 40 seconds ago may be used again; one from 70 seconds ago may not.
 */
const STILL_GOOD = 60_000

const whereAmI = () =>
  new Promise<GeolocationCoordinates>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(({ coords }) => resolve(coords), reject, {
      enableHighAccuracy: true,
      timeout: PATIENCE,
      maximumAge: STILL_GOOD,
    }),
  )

const say = (text: string, type: 'success' | 'error') => window.ToastUtils?.show(text, type)

/** Tells the host that a guest has come, by where they are. */
export async function doCheckin({ party_id: id }: Pick<Party, 'party_id'>) {
  if (!navigator.geolocation) return say('Geolocation not supported in this browser', 'error')
  async function locateAndSend() {
    // The handler returns nothing, so `here` is undefined after a failure and no request is made.
    const here = await whereAmI().catch(({ code }: GeolocationPositionError) => {
      say(code === 1 ? 'Location access denied' : 'Could not check in', 'error')
    })
    if (here)
      say(`Checked in! ${await checkIn(id, here.latitude, here.longitude)} guests checked in`, 'success')
  }
  await act(checkingIn, id, locateAndSend, 'Check-in failed')
}
