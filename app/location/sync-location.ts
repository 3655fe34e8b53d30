import { saveLocation } from '#core/profile/api.ts'
import { within } from '#core/time/within.ts'
import { useGeolocation } from '../native/geolocation.ts'
import { whoIsHere } from '../session/who-is-here.ts'

/** Milliseconds that a first fix may take. */
const FIX = 8000

/** Tells the backend where the person is, for the distances that others see. Never asks for the permission. */
export async function syncProfileLocation(): Promise<void> {
  const asked = whoIsHere()
  if (!asked) return
  const position = await findPosition()
  // Somebody else may have signed in meanwhile; their own sign-in looks again.
  if (!position || whoIsHere() !== asked) return
  try {
    await saveLocation(position.lat, position.lng)
  } catch {
    // The next start tells it again.
  }
}

async function findPosition() {
  const { getLastKnownPosition, checkPermissions, getCurrentPosition } = useGeolocation()
  const known = getLastKnownPosition()
  if (known) return known
  if ((await checkPermissions().catch(() => 'denied')) !== 'granted') return
  const fix = getCurrentPosition({ enableHighAccuracy: false, skipPermissionCheck: true, timeout: FIX })
  return within(
    FIX,
    fix.catch(() => undefined),
  )
}
