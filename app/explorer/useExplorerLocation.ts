import { discoveryTabKeys } from '#core/storage/discovery.ts'
import { within } from '#core/time/within.ts'
import { useToast } from '#ui/useToast.ts'
import { askPosition } from '../location/ask-position.ts'
import type { GeoPosition } from '../location/position.ts'
import { useGeolocation } from '../native/geolocation.ts'
import { openSystemSettings } from '../native/system-settings.ts'
import { personal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { tabFlag } from './tab-flag.ts'
import { useExplorerDeck } from './useExplorerDeck.ts'

/** Milliseconds that the silent look for a position may take. */
const PATIENCE = 8000

const { coordinates, fetchProfiles } = useExplorerDeck()
const { checkPermissions, getCurrentPosition, getLastKnownPosition } = useGeolocation()
const { show } = useToast()

/** Whether the person has said yes or no: they aren't asked again until the app restarts. */
const [isAsked, setAsked] = tabFlag(discoveryTabKeys.locationAsked)
const isLocating = personal(() => false)

function take({ lat, lng }: GeoPosition): boolean {
  const before = coordinates.value
  coordinates.value = { latitude: lat, longitude: lng }
  return before?.latitude !== lat || before.longitude !== lng
}

/** Lets the first search start from the last known position. */
function seedPosition() {
  const known = getLastKnownPosition()
  if (known) take(known)
}

/** Takes a fresh position where the app may: asks for no permission, shows nothing, never fails. */
async function locateForDeck() {
  const isSame = sameSession()
  const attempt = async () =>
    (await checkPermissions()) === 'granted'
      ? getCurrentPosition({ timeout: PATIENCE, enableHighAccuracy: false, skipPermissionCheck: true })
      : undefined
  const found = await within(PATIENCE, attempt()).catch(() => undefined)
  if (!found || found.stale || !isSame()) return
  setAsked()
  if (take(found)) await fetchProfiles(true)
}

/** The person wants to be found: asks the phone, and says how it went. */
async function enableLocation() {
  if (isLocating.value) return
  const isSame = sameSession()
  isLocating.value = true
  try {
    const outcome = await askPosition()
    if (!isSame()) return
    if (outcome === 'denied') {
      setAsked()
      if (!openSystemSettings()) show('Enable location in your device Settings', 'error')
    } else if (outcome) {
      take(outcome)
      setAsked()
      if (outcome.stale) show('Using your last known location', 'info')
      else show('Location enabled', 'success')
    } else show('Could not get your location yet. Try again or use your profile location.', 'info')
    await fetchProfiles(true)
  } catch {
    show('Location unavailable', 'info')
  } finally {
    if (isSame()) isLocating.value = false
  }
}

/** Where the deck searches from, and what the person said about it. */
export const useExplorerLocation = () => ({
  isAsked,
  isLocating,
  declineLocation: setAsked,
  seedPosition,
  locateForDeck,
  enableLocation,
})
