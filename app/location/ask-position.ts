import { within } from '#core/time/within.ts'
import { useGeolocation } from '../native/geolocation.ts'
import type { GeoPosition } from './position.ts'

/** Milliseconds for the phone to find the place, and for all of it: the person may be asked first. */
const FIX = 12_000
const PATIENCE = 25_000

async function ask(): Promise<GeoPosition | 'denied' | undefined> {
  const { checkPermissions, requestPermissions, getCurrentPosition } = useGeolocation()
  const known = await checkPermissions()
  if (known === 'denied' || (known !== 'granted' && (await requestPermissions()) === 'denied'))
    return 'denied'
  return getCurrentPosition({ timeout: FIX, enableHighAccuracy: false, skipPermissionCheck: true })
}

/** For somebody who wants to be found: where they are, or were a moment ago. Nothing when nobody knows. */
export async function askPosition(): Promise<GeoPosition | 'denied' | undefined> {
  const outcome = await within(PATIENCE, ask()).catch(() => undefined)
  return outcome ?? useGeolocation().getLastKnownPosition()
}
